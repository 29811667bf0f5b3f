#pragma once

// The screens between two phases of a fight: the boss comes or escapes, the ship breaks apart, the player is
// asked for a repair, the next ship arrives. InGameTransitionManager opens them.

#include "core/config/shop/ShopItemConfig.h"
#include "core/scene/CachedCamera.h"
#include "level/TransitionConfigs.h"
#include "ui/ClipScreen.h"
#include "ui/Dialog.h"
#include "ui/LocalizableText.h"
#include "ui/ProgressBar.h"

namespace velmora::ui {

/// The boss comes, or escapes. The screen closes when its animation has ended.
class IncommingBossScreen : public ScreenOf<IncommingBossConfig> {
public:
    void Init(const ScreenConfigPtr& given) override;
    void OnUpdate() override;
};

/// The ship breaks apart. The screen stays after its animation has ended, until it is closed from outside.
class PlayerDiedScreen : public ScreenOf<PlayerDiedConfig, ClipScreen> {};

/// Light gathers where the next ship will appear.
class PlayerRespawnScreen : public ScreenOf<PlayerRespawnConfig> {
public:
    enum class State { FadeIn = 0, FadeOut = 2, Completed = 3 };

    void Fields(engine::FieldList& f) { f(FIELDS(PlayerSpawnDelay)); }
    void Init(const ScreenConfigPtr& given) override;
    void OnUpdate() override;

private:
    float PlayerSpawnDelay = 0.5f;  // seconds
    State state = State::FadeIn;
    float timeElapsed = 0;
    util::CachedCamera cachedCamera;
};

/// Asks whether the player repairs the ship, which is about to break apart, or gives up. The game is paused
/// meanwhile. In auto escape mode, no answer within some seconds means giving up.
class DeathWarningScreen : public ScreenOf<DeathWarningConfig, Dialog> {
public:
    void Fields(engine::FieldList& f) {
        f.Required(
            FIELDS(ContinueButton, ContinueShop, GiveUpButton, MedKitCount, MedKitPrice, MedKit, TimeLeft));
    }
    void Init(const ScreenConfigPtr& given) override;
    void OnCreate() override;
    void OnUpdate() override;

private:
    void OnBackKey() override;
    void GiveUp() { End(false); }
    static bool GivesUpByItself();
    void UseRepairKit();
    void BuyRepair();
    void End(bool goOn);
    void SetButtonsInteractable(bool on);

    engine::Ref<TutorialAwareButton> ContinueButton, ContinueShop, GiveUpButton;
    engine::Ref<LocalizableText> MedKitCount, MedKitPrice;
    std::shared_ptr<ShopItemConfig> MedKit;
    engine::Ref<ProgressBar> TimeLeft;  // until the screen gives up by itself

    float elapsedTime = 0;  // seconds of real time
};

}  // namespace velmora::ui
