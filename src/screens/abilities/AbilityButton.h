#pragma once

// Fires the ability in one of the ship's slots, and shows why it can't: at work, cooling down, or another
// shield is up.

#include "core/ShipTypes.h"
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
        f.Required("Button", Button), f.Required("Image", Image), f.Required("DisabledImage", DisabledImage);
        f("Highlight", Highlight), f.Required("Timer", Timer), f.Required("Description", Description);
        f("AtWork", AtWork), f.Required("DefaultImage", DefaultImage);
    }
    engine::Event<const PlayerShipAbilityConfig&> Clicked;

    /// None empties it.
    void SetAbility(const PlayerShipAbilityConfig* newAbility);
    const PlayerShipAbilityConfig* Ability() const { return ability; }

    void OnActivate() override;
    void OnUpdate() override;

private:
    void ShowState();
    void ShowName();
    void OnStateChanged() { ShowState(); }
    void OnClicked();

    engine::Ref<TutorialAwareButton> Button;
    engine::Ref<engine::Image> Image;
    engine::Ref<engine::Image> DisabledImage;  // lies over the other
    engine::Ref<engine::Image> Highlight;
    engine::Ref<engine::Object> AtWork;  // seen until the ability has ended
    engine::Ref<engine::Text> Timer, Description;
    std::shared_ptr<engine::Sprite> DefaultImage;

    const PlayerShipAbilityConfig* ability = nullptr;  // of the configuration, which never goes
    int shownTenths = -1;                              // of a second, until it is ready
};

/// The ship's slots.
class AbilityUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f.Required("Buttons", Buttons); }
    void OnActivate() override;
    void OnStart() override;

private:
    void OnAbilityAssigned(int slot, const PlayerShipAbilityConfig* ability);
    void OnClicked(const PlayerShipAbilityConfig& ability);

    std::vector<engine::Ref<AbilityButton>> Buttons;
};

}  // namespace velmora::ui
