#pragma once

// The game menu's panel with the player's name, ship and progress. Its button for the hangar only works while
// the ship fights a sector's ordinary enemies, not during a boss fight.

#include "combat/ship/GameMenuShip.h"
#include "engine/ui/TextField.h"
#include "screens/hud/TopHudButton.h"
#include "ui/CameraImage.h"
#include "ui/LocalizableText.h"
#include "ui/OpenScreen.h"
#include "ui/TutorialAwareButton.h"

namespace velmora::ui {

class GameMenuPlayerUI : public engine::Component, public IPoolingAware {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(Image, Ship, Name, EditNameButton, UserID, HighestSector, Power, HangarButton,
                          DoubleCreditsButton, DoubleDamageButton, HangarLockedScreen,
                          NoHangarDuringBossScreen));
    }
    void OnCreate() override;
    void Reset() override;
    void onObjectReleased(engine::Object& released) override;

private:
    using Warning = ScreenReference<SimpleScreenConfig>;

    void ShowShip();
    void ShowProgress();
    void ShowName();
    void onEditNameButton() { Name->Open(); }
    void OnNameWritten(const std::string& name);
    void onHangarButton();
    void onPremiumBoostIcon();
    static void Warn(const Warning& warning);

    engine::Ref<CameraImage> Image;
    std::shared_ptr<engine::Template> Ship;
    engine::Ref<engine::TextField> Name;
    engine::Ref<LocalizableText> UserID;
    engine::Ref<engine::Text> HighestSector, Power;
    engine::Ref<TutorialAwareButton> EditNameButton, DoubleCreditsButton, DoubleDamageButton;
    engine::Ref<TopHudButton> HangarButton;  // has a badge when a ship part is new
    Warning HangarLockedScreen, NoHangarDuringBossScreen;

    engine::Ref<GameMenuShip> shipInstance;
    std::string shownName;
};

}  // namespace velmora::ui
