#pragma once

// An entry in the list of abilities: what it does and how strong it is, or what unlocks it.

#include "engine/ui/Image.h"
#include "ui/LocalizableText.h"
#include "ui/TutorialAwareButton.h"

namespace velmora {
class PlayerShipAbilityConfig;
}

namespace velmora::ui {

/// The ability's strength with the ship's current upgrades and all boosts.
double FinalAbilityValue(const PlayerShipAbilityConfig& ability);
/// Unlocked, and the player hasn't looked at it yet. Never true in an event's fight, nor for the first three
/// abilities, which every player gets.
bool IsNewAbility(const PlayerShipAbilityConfig& ability);
/// "12 damage", in the player's language.
std::string StatText(const PlayerShipAbilityConfig& ability, const std::string& value);

class AbilityInfoUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(Image, NewBadge, Button, Name, Description, SectorText, CoolDown, Stats,
                          LockedSectorGroup, LockedResearchGroup, UnlockedGroup));
        f(FIELDS(ComingSoon));
    }
    engine::Event<const PlayerShipAbilityConfig&> Clicked;
    void SetAbility(const PlayerShipAbilityConfig& newAbility);

    void OnActivate() override { Listen<&AbilityInfoUI::OnClicked>(Button->Clicked); }

private:
    void ShowLockState();
    void ShowStrength();
    void OnClicked();

    engine::Ref<engine::Image> Image;
    engine::Ref<engine::Object> NewBadge;
    engine::Ref<TutorialAwareButton> Button;
    engine::Ref<engine::Text> Name, Description, Stats;
    engine::Ref<LocalizableText> SectorText, CoolDown;
    engine::Ref<engine::Object> LockedSectorGroup, LockedResearchGroup, UnlockedGroup;
    LocalizableTextProperty ComingSoon;  // the name shown for an ability that isn't in the game yet

    const PlayerShipAbilityConfig* ability = nullptr;  // from the configuration, which is never unloaded
};

}  // namespace velmora::ui
