/*
 * Leads the game from program start to quit. Start loads settings, texts, items and the database,
 * one after the other, and then asks for the consent; only its acceptance switches to Boot. From
 * then on OnUpdate saves, books the time played and reads the back key, while OnApplicationPause
 * switches between Suspended and Resume, whose work is in queueSuspendedState and
 * queueResumeTransition. These share stateBeforeSuspend, suspendTime and playedUntil, which decide
 * where the player returns to and how much time counts as away.
 */
#include "app/ApplicationLifecycle.h"

#include <algorithm>
#include <cmath>

#include "actions/SessionTransactions.h"
#include "core/BackKey.h"
#include "core/Phase.h"
#include "core/config/device/DeviceSpecificConfigManager.h"
#include "core/scene/InterSceneContext.h"
#include "core/scene/ScreenFader.h"
#include "core/texts/PreDefinedLocaManager.h"
#include "core/time/TimeManager.h"
#include "device/NotificationUtil.h"
#include "engine/Application.h"
#include "engine/EnumNames.h"
#include "engine/Log.h"
#include "engine/Numbers.h"
#include "engine/Platform.h"
#include "engine/World.h"
#include "engine/input/Input.h"
#include "gamedb/SaveGameManager.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Statistics.h"
#include "online/account/FBManager.h"
#include "online/account/GooglePlayPlugin.h"
#include "online/account/GooglePlaySettingsManager.h"
#include "online/messages/NimbraMQService.h"
#include "online/requests/NimbraVersionService.h"
#include "online/tracking/TrackingIds.h"
#include "online/tracking/UserBehaviourTracker.h"
#include "rules/GameContext.h"
#include "rules/ItemManager.h"
#include "rules/NotificationHelper.h"
#include "rules/OfflineEarnings.h"
#include "rules/PlayerFacts.h"
#include "rules/TutorialManager.h"
#include "screens/fight/TouchController.h"
#include "script/commands/TrackEventCmd.h"
#include "ui/CanvasFader.h"
#include "ui/LoadingCanvas.h"
#include "ui/ScreenController.h"

namespace velmora {

REGISTER_COMPONENT(ApplicationLifecycle, Phase::Lifecycle);

using savegame::SaveGameManager;
using transaction::SessionTransaction;
using transaction::TransactionDBManager;

namespace {

/// The game hasn't begun, so there is nothing to pause.
constexpr ScreenPlace kBeforeTheGame{.PausesGame = false};

// An absence must be longer than this: after exactly 150 seconds the player simply returns, after
// 151 the idle reward is due if offline earnings are unlocked.
constexpr double kSecondsUntilIdleReward = 150;
// Seven days, or 604800 seconds. Beyond that play time, upgradeProgressTracking reports nothing
// more.
constexpr float kSecondsOfTrackedPlay = 7 * 24 * 60 * 60;
// Holds the last reported mark in seconds, not the exact play time.
const std::string kTrackedTimeKey = "PROGRESS_TIME_TRACKING";

/// The next play time to report after this one, in seconds: each minute at first, later each half hour.
float getNextTrackingTime(float time) {
    // The step depends on the last mark, so a limit still uses the finer step: after 600 comes
    // 660, and only after 660 does the step of 300 lead to 900.
    const float step = time <= 600 ? 60 : time <= 1800 ? 300 : time <= 10800 ? 900 : 1800;
    // Adding 1 moves a time that is itself a mark on to the next one: 60 gives ceil(61 / 60) * 60
    // = 120, where 60 / 60 would give 60 again and the reports would stop.
    return step * std::ceil((time + 1) / step);
}

/// The tracker's folder may not include those of touches, screens and lessons, so the tracker is connected to
/// their events here.
void ConnectTracker(const engine::Liveness& untilEnd) {
    using Tracker = UserBehaviourTracker;
    using Finger = engine::Callback<int64_t, engine::vec2>;
    using Click = engine::Callback<const std::string&, engine::vec2>;
    using Name = engine::Callback<const std::string&>;
    // The tracker receives the calls, but the connections are bound to the liveness passed in,
    // which is that of the lifecycle.
    Tracker* tracker = &Tracker::Instance();
    ui::TouchController::TapDown += Finger::Of<&Tracker::TrackTapDown>(tracker, untilEnd);
    ui::TouchController::TapUp += Finger::Of<&Tracker::TrackTapUp>(tracker, untilEnd);
    ui::TouchController::UIClicked += Click::Of<&Tracker::TrackUIClick>(tracker, untilEnd);
    ScreenController::ScreenShown += Name::Of<&Tracker::TrackShowScreen>(tracker, untilEnd);
    ScreenController::ScreenHidden += Name::Of<&Tracker::TrackHideScreen>(tracker, untilEnd);
    statemachine::TrackEventCmd::TutorialEvent += Name::Of<&Tracker::TrackTutorialEvent>(tracker, untilEnd);
}

}  // namespace

void ApplicationLifecycle::OnCreate() {
    Lifecycle::OnCreate();
    // The base class may have destroyed the owner. Nothing may be registered then, or the global
    // pointer and the application's events below would refer to an object that is going away.
    if (Owner().IsDestroyed()) return;
    ScreenWorld::Current = this;
    PlayerWorld::Current = &PlayerFacts::Instance();
    ConnectTracker(Life());
    sessionStart = engine::TheClock().SinceStart();  // for a player who leaves while the game still loads
    engine::Application& application = engine::Application::Current();
    application.PauseChanged.Add<&ApplicationLifecycle::OnApplicationPause>(this);
    application.CloseRequested.Add<&ApplicationLifecycle::Exit>(this);
}

void ApplicationLifecycle::OnUpdate() {
    SaveGameManager::Instance().Update(engine::World::Current().FrameTime());
    upgradeProgressTracking();
    KeepTimePlayed();
    if (engine::Input::Current().BackReleased()) OnBackKey();
}

// ---- the first moments ----

engine::Routine ApplicationLifecycle::Start() {
    co_await DeviceSpecificConfigManager::Instance().InitCo();
    co_await PreDefinedLocaManager::Instance().InitCo();
    co_await ItemManager::Instance().InitCo();
    TransactionDBManager& database = TransactionDBManager::Instance();
    co_await database.Initialize();
    // Without a ready database the routine ends here with the fault panel showing. The consent is
    // never asked for, so nothing leads on to Boot.
    if (!database.IsReady()) {
        FaultPanel->SetActive(true);
        co_return;
    }
    UserBehaviourTracker::Instance().TrackSessionStart("Clean Start");
    TellOfLoss();
}

void ApplicationLifecycle::TellOfLoss() {
    const auto askForConsent = engine::Callback<>::Do(this, [this] {
        showDSGVOPopup(engine::Callback<>::Of<&ApplicationLifecycle::OnConsentGiven>(this));
    });
    // The same callback serves both ways: it runs at once when nothing was lost, otherwise it is
    // handed to the screen that tells of the loss.
    if (!TransactionDBManager::Instance().WentBack()) return askForConsent();
    OpenScreen(WentBackScreen, askForConsent, kBeforeTheGame);
}

void ApplicationLifecycle::OnConsentGiven() { switchState(LifecycleState::Boot); }

void ApplicationLifecycle::showDSGVOPopup(engine::Callback<> callback) {
    // Looks at the consent booked in the database, so a player who accepted in an earlier session
    // goes on without seeing the screen.
    if (TransactionDBManager::Instance().Statistics().meta.DSVGOAccepted) return callback();
    const auto config = std::make_shared<ui::DSGVOScreen::Config>();
    // The lambda keeps its own copy of the callback, because this method returns long before the
    // player answers.
    config->ClosedCallback = engine::Callback<DSVGOChoice>::Do(
        this, [this, callback](DSVGOChoice choice) { OnConsentAnswer(choice, callback); });
    OpenScreen(DSVGOScreen, config, &ui::DSGVOConfig::ClosedCallback, kBeforeTheGame);
}

void ApplicationLifecycle::OnConsentAnswer(DSVGOChoice choice, const engine::Callback<>& callback) {
    engine::LogInfo(engine::EnumName(choice));
    // Goes through showDSGVOPopup again with the same callback, so a denial, or an exit that the
    // player takes back, leads to the question once more and never past it.
    const auto askAgain = engine::Callback<>::Do(this, [this, callback] { showDSGVOPopup(callback); });
    if (choice == DSVGOChoice::Accepted) {
        // Must come before the callback, which starts the boot: by then the consent has to be
        // either booked or queued.
        KeepConsent();
        callback();
    } else if (choice == DSVGOChoice::CloseGame) {
        const auto answered = engine::Callback<bool>::Do(this, [askAgain](bool exit) {
            if (exit) return engine::Application::Current().Quit();
            askAgain();
        });
        Ask(ExitGameScreen, answered, {}, kBeforeTheGame);
    } else {
        OpenScreen(DSVGODeniedScreen, askAgain, kBeforeTheGame);
    }
}

void ApplicationLifecycle::KeepConsent() {
    DSGVOAccepted = true;
    transaction::AcceptDSGVOTransaction consent(true);
    TransactionDBManager& database = TransactionDBManager::Instance();
    // Zero means that the player has no record yet. The consent may not become the first one, so
    // it waits in memory, and would be lost if the program ended before it is booked.
    if (database.LatestLiveTransaction() > 0)
        database.ApplyTransaction(consent);
    else
        queuedDSGVOTransaction = std::make_unique<transaction::AcceptDSGVOTransaction>(consent);
}

// ---- leaving and coming back ----

void ApplicationLifecycle::OnApplicationPause(bool pause) {
    const TransactionDBManager& database = TransactionDBManager::Instance();
    if (pause) {
        // The tracker is told before the check for repeated calls below, so it hears of each
        // pause, even one that changes no state.
        UserBehaviourTracker::Instance().TrackSessionEnd();
    } else if (database.IsReady()) {
        UserBehaviourTracker::Instance().TrackSessionStart("Resume:" + std::string(engine::EnumName(state)));
        // A new player without records doesn't count as a session for retention yet.
        if (database.LatestLiveTransaction() > 0) RetentionTrackingManager::Instance().OnSessionStart();
    }
    // A repeated call with the same value ends here. A second pause would otherwise store
    // Suspended as stateBeforeSuspend, and the state to return to would be lost.
    if (pause == suspended) return;
    suspended = pause;
    if (pause) {
        // Comes before the state is stored, so that a transition already accepted counts, and the
        // player returns to where it led instead of to the state before it.
        BeginAcceptedTransitions();
        stateBeforeSuspend = state;
        switchState(LifecycleState::Suspended);
        trackSessionEnd();
    } else {
        switchState(LifecycleState::Resume);
    }
    SaveGameManager::Instance().OnApplicationPause(pause);
}

void ApplicationLifecycle::queueSuspendedState() {
    TransactionDBManager& database = TransactionDBManager::Instance();
    // The moment of leaving is used for the bookings, since this method may run later than that.
    const engine::DateTime left = engine::Application::Current().LeftAt();
    // While a reward is pending, the absence it pays for must keep its beginning. Booking a new
    // moment here would cut off the time before it.
    if (!GameContext::Instance().PendingIdleReward())
        database.ApplyTransaction(transaction::SuspendTransaction_v2(left));
    // Only moves forward: if 10:00 is stored and the clock was set back so that the player leaves
    // at 9:50, 10:00 stays.
    suspendTime = util::CheatPreventingTimestamp(std::max(suspendTime.GetTimestamp(), left));
    state = LifecycleState::Suspended;
    NotificationHelper::ScheduleLocalNotifications();
    if (database.IsReady())
        database.ApplyTransaction(SessionTransaction(SessionTransaction::Type::SessionEnd, left));
}

void ApplicationLifecycle::queueResumeTransition(bool goToAdvertisment) {
    TransactionDBManager& database = TransactionDBManager::Instance();
    if (database.IsReady())
        database.ApplyTransaction(SessionTransaction(SessionTransaction::Type::SessionStart));
    NimbraVersionService::Instance().CheckVersions();
    trackSessionStart();
    FBManager::Instance().TrackActivation();
    NotificationUtil::CancelAllNotifications();
    NimbraMQService::Instance().ResetCachedData();
    state = LifecycleState::Resume;
    // Frame times add up from the return onwards. With the old value, playedUntil would lag behind
    // the clock by the whole absence.
    playedUntil = engine::TheClock().UtcNow();
    // The player had left again before the reward for the last absence was shown: it then pays for both.
    if (stateBeforeSuspend == LifecycleState::Resume) return;

    // Comes before the advertisement, so a long absence leads to the reward even when an
    // advertisement was asked for. After 100 seconds, or without offline earnings, the method goes
    // on below.
    if (suspendTime.GetSecondsTillNow() > kSecondsUntilIdleReward && OfflineEarnings::AreUnlocked())
        return CollectTimeAway();
    if (!goToAdvertisment) return ReturnFromPause();
    engine::LogInfo("going to advertisment state! state before was: " +
                    std::string(engine::EnumName(stateBeforeSuspend)));
    // Kept separately, because state is overwritten with Advertisment on the next line.
    stateBeforeAdvertisment = stateBeforeSuspend;
    state = LifecycleState::Advertisment;
}

void ApplicationLifecycle::CollectTimeAway() {
    // Set first: from here on, neither KeepTimePlayed nor queueSuspendedState books a suspend time
    // that would shorten the absence still to be paid.
    GameContext::Instance().SetPendingIdleReward();
    if (GooglePlayPlugin::IsInstalled() && GooglePlaySettingsManager::Instance().IsAutoSignIn())
        GooglePlayPlugin::Instance().SignInSilent({});
    ScreenFader::ToBlack(0);
    // The next state has to be stored before the scene is loaded, since it is handed over through
    // this context and not as an argument.
    util::InterSceneContext::Instance().Set(util::SceneKeys::ClearSceneNextState, LifecycleState::IdleReward);
    engine::World::Current().LoadScene("clearScene");
}

void ApplicationLifecycle::Exit() {
    SaveGameManager::Instance().OnExit();
    // switchState refuses this before the game has begun, while a saved game is restored, and while the game
    // is minimised, since it is suspended already.
    switchState(LifecycleState::Suspended);
    engine::Application::Current().Quit();
}

void ApplicationLifecycle::OnChangelogConfirmed() {
    // The version is part of the key, so after an update the key is a new one and the player can
    // be told again.
    TutorialManager::Instance().SetTutorialKey("changelog_" + engine::Platform::Current().version, true);
    SaveGameManager::Instance().NotifyPrioritySave();
    ScreenController::MenuInstance()->PopScreen();
}

/// Without these bookings, the time played before a crash, or before the game continues on another device,
/// would count as time away, which uses up running boosts a second time.
void ApplicationLifecycle::KeepTimePlayed() {
    // In seconds, the least distance between two bookings. It has nothing to do with a paused
    // game.
    constexpr double pause = 60;
    const GameContext& context = GameContext::Instance();
    const engine::DateTime now = engine::TheClock().UtcNow();
    if (context.PendingIdleReward()) {
        // Follows the clock while the reward is pending, so that adding up starts from the present
        // once it has been collected.
        playedUntil = now;
        return;
    }
    // Adds up the frames' times, since the clock may be wrong for a moment, also when the player comes back.
    const engine::TimeSpan frame{
        engine::ToInteger<int64_t>(engine::World::Current().FrameTime() * engine::kTicksPerSecond)};
    // Starts from the last booked moment if that is later, for example after a booking made
    // elsewhere, so playedUntil can't fall behind it.
    playedUntil = std::max(playedUntil, context.IdleSuspendtime()) + frame;
    // The earlier of the two wins. If the clock jumps an hour ahead, the frames still add only
    // their own length; if it is set back, nothing after its present time is booked.
    const engine::DateTime until = std::min(now, playedUntil);
    // A paused game books nothing: its records would conflict with those of another device on which the
    // player is flying.
    const bool isFlying = TimeManager::DeltaTime() > 0 &&
                          (state == LifecycleState::Level || state == LifecycleState::BossDimension);
    TransactionDBManager& database = TransactionDBManager::Instance();
    // With 12:00:00 booked last, 12:01:00 is not enough and 12:01:01 is booked. With a full disk
    // nothing is booked, and the time stays open until a later frame.
    if (isFlying && !database.IsDiskFull() && (until - context.IdleSuspendtime()).Seconds() > pause)
        database.ApplyTransaction(transaction::SuspendTransaction_v2(until));
}

void ApplicationLifecycle::upgradeProgressTracking() {
    const TransactionDBManager& database = TransactionDBManager::Instance();
    // RealPlayTime counts from the last session's start, which is wrong before this session's start is
    // booked: after a crash, and after a restore, the last session has no end.
    if (!database.IsReady() || database.IsDiskFull() || state == LifecycleState::None ||
        state == LifecycleState::SyncDown)
        return;
    const float playTime = static_cast<float>(database.Statistics().progress.RealPlayTime());
    if (playTime > kSecondsOfTrackedPlay) return;
    TutorialManager& tutorial = TutorialManager::Instance();
    // A missing key counts as 0, which makes 60 seconds the first mark.
    const float next = getNextTrackingTime(static_cast<float>(tutorial.GetTutorialKey(kTrackedTimeKey, 0)));
    // Stores the mark and not the play time, so the marks stay on their grid: after 600, a play
    // time of 661 stores 660. If the play time is far ahead, each frame catches up by one mark.
    if (next < playTime) tutorial.SetTutorialKey(kTrackedTimeKey, engine::ToInteger<int32_t>(next));
}

void ApplicationLifecycle::OnBackKey() {
    const LoadingCanvas* loading = LoadingCanvas::Instance();
    // A lesson can forbid the key, and a loading canvas that blocks swallows it. Having no canvas
    // at all counts as not blocking.
    if (!TutorialManager::Instance().IsButtonAllowed("BACK_BUTTON") || (loading && loading->IsBlocking()))
        return;
    // A handler that takes the key ends the matter. Only an unhandled press may lead to the
    // question about leaving, and only in the two states below.
    if (BackKey::Press()) return;
    if (state == LifecycleState::Level || state == LifecycleState::DimensionJump) AskForExit();
}

void ApplicationLifecycle::AskForExit() {
    engine::LogInfo("No handler");
    if (!ScreenController::UiFxOverlayInstance()) return;  // between two scenes
    // While the screen is dark after the ship was lost, nobody could read the question, and the fight would
    // go on behind it.
    if (const CanvasFader* curtain = CanvasFader::Instance(); curtain && curtain->IsBlocking()) return;
    // Opens on the same overlay whose existence was checked at the top, so the question has a
    // controller to appear on.
    Ask(ExitGameScreen, engine::Callback<>::Of<&ApplicationLifecycle::Exit>(this), {},
        {.Layer = ScreenType::UI_FX_Overlay});
}

// ---- for conditions ----

std::optional<std::string> ApplicationLifecycle::CurrentScreenId(ScreenType layer) const {
    // No controller for the layer gives nullopt, which callers can tell apart from the id of a
    // controller that exists.
    const ScreenController* controller = ScreenController::GetByType(layer);
    return controller ? std::optional(controller->GetCurrentScreenId()) : std::nullopt;
}

}  // namespace velmora
