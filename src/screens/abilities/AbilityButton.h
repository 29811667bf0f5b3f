#pragma once

// The button for the ability in one of the ship's slots. While the ability can't be used, the button shows
// why: it is already active, cooling down, or blocked by another shield.

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/TutorialAwareButton.h"

namespace velmora {
class PlayerShipAbilityConfig;
}

namespace velmora::ui {

class AbilityButton : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(Button, Image, DisabledImage, Timer, Description, DefaultImage));
        f(FIELDS(Highlight, AtWork));
    }
    engine::Event<const PlayerShipAbilityConfig&> Clicked;

    /// nullptr for an empty slot.
    void SetAbility(const PlayerShipAbilityConfig* newAbility);
    const PlayerShipAbilityConfig* Ability() const { return ability; }

    void OnActivate() override;
    void OnUpdate() override;

private:
    void ShowState();
    void ShowName();
    void OnClicked();

    engine::Ref<TutorialAwareButton> Button;
    engine::Ref<engine::Image> Image;
    engine::Ref<engine::Image> DisabledImage;  // covers Image while the ability can't be used
    engine::Ref<engine::Image> Highlight;
    engine::Ref<engine::Object> AtWork;  // visible while the ability is active
    engine::Ref<engine::Text> Timer, Description;
    std::shared_ptr<engine::Sprite> DefaultImage;

    const PlayerShipAbilityConfig* ability = nullptr;  // from the configuration, which is never unloaded
    int shownTenths = -1;                              // the remaining cooldown in tenths of a second
};

/// The row of ability buttons, one for each slot of the ship.
class AbilityUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(Buttons)); }
    void OnActivate() override;
    void OnStart() override;

private:
    void OnAbilityAssigned(int slot, const PlayerShipAbilityConfig* ability);
    void OnClicked(const PlayerShipAbilityConfig& ability);

    std::vector<engine::Ref<AbilityButton>> Buttons;
};

}  // namespace velmora::ui
