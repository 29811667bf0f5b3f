#pragma once

// The game's life from its first moment: it opens the player's database, asks for the consent without which
// nothing may begin, and loads everything in its order. Later it notes when the player leaves and comes back,
// and hands the back key to whoever is on top.
//
// It comes with the scene "boot" and lives until the program ends.

#include <string>

#include "actions/ProfileTransactions.h"
#include "app/PlaySession.h"
#include "core/conditions/ConditionWorld.h"
#include "core/lifecycle/Lifecycle.h"
#include "core/time/CheatPreventingTimestamp.h"
#include "engine/Routine.h"
#include "engine/Template.h"
#include "engine/ui/Text.h"
#include "screens/PrivacyScreens.h"
#include "ui/Ask.h"

namespace velmora {

class ApplicationLifecycle : public Lifecycle, public ScreenWorld, private PlaySession {
public:
    void Fields(engine::FieldList& f) {
        f.Required("DSVGOScreen", DSVGOScreen);
        f.Required("DSVGODeniedScreen", DSVGODeniedScreen);
        f.Required("ExitGameScreen", ExitGameScreen);
        f.Required("RepairedScreen", RepairedScreen);
        f.Required("WentBackScreen", WentBackScreen);
        f("FaultPanel", FaultPanel);
        f("FaultText", FaultText);
    }

    void OnCreate() override;
    void OnStart() override { StartRoutine(Start()); }
    void OnUpdate() override;

    /// The application went to the background, or came back.
    void OnApplicationPause(bool pause);
    /// The player leaves the game.
    void Exit();
    /// The player has read what is new in this version, and isn't told again.
    void OnChangelogConfirmed();

    LifecycleState State() const override { return state; }
    std::optional<std::string> CurrentScreenId(ScreenType layer) const override;

private:
    using DSVGOChoice = ui::DSGVOScreen::DSVGOChoice;

    engine::Routine Start();
    /// Once, when damaged files were mended at this start.
    void TellOfRepair();
    void ShowStartFault(const std::string& fault);
    /// Calls back once the player's consent is there. Asks for it until it is given, or the player leaves.
    void showDSGVOPopup(engine::Callback<> callback);
    void OnConsentAnswer(DSVGOChoice choice, const engine::Callback<>& callback);
    void KeepConsent();
    void OnConsentGiven();

    // Loading, in BootRoutine.cpp

    void queueBootTransition() override;
    engine::Routine Boot();
    engine::Routine InitializeRestoredDatabase();
    /// False when a new player's first record can't be written: there is no game without it.
    bool BeginPlayersRecords();
    void StartRewardedAds();
    void ApplySoundSettings();
    engine::Routine SignInToGameService();
    engine::Routine initDataManagersTask();
    engine::Routine initTrackingTask();
    void LeaveBootScene();
    void OnAdsInitialized() { adsInitialized = true; }
    void OnGameServiceAnswered() { googleInitialized = true; }

    // Leaving and coming back, in ApplicationLifecycle.cpp

    void queueSuspendedState() override;
    void queueResumeTransition(bool goToAdvertisment) override;
    void CollectTimeAway();
    void OnBackKey();
    void AskForExit();
    /// So that the backend hears how long players play: a mark each minute at first, later more seldom.
    void upgradeProgressTracking();
    /// Books until when the player was here, once a minute in flight.
    void KeepTimePlayed();

    ScreenReference<ui::DSGVOConfig> DSVGOScreen;  // asks for the consent
    ScreenReference<SimpleScreenConfig> DSVGODeniedScreen;
    Question ExitGameScreen;
    ScreenReference<SimpleScreenConfig> RepairedScreen, WentBackScreen;
    engine::Ref<engine::Object> FaultPanel;  // why the game can't start
    engine::Ref<engine::Text> FaultText;

    bool DSGVOAccepted = false;
    /// A consent from before the player's first record.
    std::unique_ptr<transaction::AcceptDSGVOTransaction> queuedDSGVOTransaction;
    bool adsInitialized = false;
    bool googleInitialized = false;

    bool suspended = false;
    engine::DateTime playedUntil;
    util::CheatPreventingTimestamp suspendTime;
};

}  // namespace velmora
