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

/// The boss comes, or escapes. Over when its clip is.
class IncommingBossScreen : public ScreenOf<IncommingBossConfig> {
public:
    void Init(const ScreenConfigPtr& given) override;
    void OnUpdate() override;
};

/// The ship breaks apart. It has faded in when its clip is over, and stays until somebody takes it away.
class PlayerDiedScreen : public ScreenOf<PlayerDiedConfig, ClipScreen> {};

/// Light gathers where the ship will be.
class PlayerRespawnScreen : public ScreenOf<PlayerRespawnConfig> {
public:
    enum class State { FadeIn = 0, FadeOut = 2, Completed = 3 };

    void Fields(engine::FieldList& f) { f("PlayerSpawnDelay", PlayerSpawnDelay); }
    void Init(const ScreenConfigPtr& given) override;
    void OnUpdate() override;

private:
    float PlayerSpawnDelay = 0.5f;  // seconds
    State state = State::FadeIn;
    float timeElapsed = 0;
    util::CachedCamera cachedCamera;
};

/// "Your ship is about to break apart": the fight stands still until the player repairs it or gives up. In a
/// level that plays by itself, a long silence means to give up.
class DeathWarningScreen : public ScreenOf<DeathWarningConfig, Dialog> {
public:
    void Fields(engine::FieldList& f) {
        f.Required("ContinueButton", ContinueButton), f.Required("ContinueShop", ContinueShop);
        f.Required("GiveUpButton", GiveUpButton);
        f.Required("MedKitCount", MedKitCount), f.Required("MedKitPrice", MedKitPrice);
        f.Required("MedKit", MedKit);
        f.Required("TimeLeft", TimeLeft);
    }
    void Init(const ScreenConfigPtr& given) override;
    void OnCreate() override;
    void OnUpdate() override;

private:
    void OnBackKey() override { GiveUp(); }
    void GiveUp();
    static bool GivesUpByItself();
    void UseRepairKit();
    void BuyRepair();
    bool WasSeen() const;
    void End(bool goOn);
    void SetButtonsInteractable(bool on);

    engine::Ref<TutorialAwareButton> ContinueButton, ContinueShop, GiveUpButton;
    engine::Ref<LocalizableText> MedKitCount, MedKitPrice;
    std::shared_ptr<ShopItemConfig> MedKit;
    engine::Ref<ProgressBar> TimeLeft;  // until it gives up

    float elapsedTime = 0;  // of real time
};

}  // namespace velmora::ui
