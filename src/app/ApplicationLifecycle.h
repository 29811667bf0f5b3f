#pragma once

// The game's state machine, from the program's start: it opens the player's database, asks for the consent
// without which the game doesn't begin, and loads everything in order. Later it handles the player's leaving
// and coming back, and passes the back key to the topmost handler.
//
// It is created by the scene "boot" and lives until the program ends.

#include <string>

#include "actions/ProfileTransactions.h"
#include "app/PlaySession.h"
#include "core/conditions/ConditionWorld.h"
#include "core/lifecycle/Lifecycle.h"
#include "core/time/CheatPreventingTimestamp.h"
#include "engine/Routine.h"
#include "engine/Template.h"
#include "screens/PrivacyScreens.h"
#include "ui/Ask.h"

namespace velmora {

class ApplicationLifecycle : public Lifecycle, public ScreenWorld, private PlaySession {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(DSVGOScreen, DSVGODeniedScreen, ExitGameScreen, WentBackScreen, FaultPanel));
    }

    void OnCreate() override;
    void OnStart() override { StartRoutine(Start()); }
    void OnUpdate() override;

    /// The application went to the background, or came back.
    void OnApplicationPause(bool pause);
    void Exit();
    /// The player has read what is new in this version, and isn't told again.
    void OnChangelogConfirmed();

    LifecycleState State() const override { return state; }
    std::optional<std::string> CurrentScreenId(ScreenType layer) const override;

private:
    using DSVGOChoice = ui::DSGVOScreen::DSVGOChoice;

    engine::Routine Start();
    /// If the live database was lost, tells the player first. Then asks for the consent.
    void TellOfLoss();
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
    /// Books how long the player has played, for the backend: each minute at first, later less often.
    void upgradeProgressTracking();
    /// Once a minute of flight, books the moment until which the player has played, so that the time before
    /// it doesn't count as time away.
    void KeepTimePlayed();

    ScreenReference<ui::DSGVOConfig> DSVGOScreen;  // asks for the consent
    ScreenReference<SimpleScreenConfig> DSVGODeniedScreen;
    Question ExitGameScreen;
    ScreenReference<SimpleScreenConfig> WentBackScreen;
    engine::Ref<engine::Object> FaultPanel;  // why the game can't start

    bool DSGVOAccepted = false;
    /// The consent of a new player, given before the first record is written. It is booked right after that,
    /// with the time at which it was given.
    std::unique_ptr<transaction::AcceptDSGVOTransaction> queuedDSGVOTransaction;
    bool adsInitialized = false;
    bool googleInitialized = false;

    bool suspended = false;
    engine::DateTime playedUntil;
    util::CheatPreventingTimestamp suspendTime;
};

}  // namespace velmora
