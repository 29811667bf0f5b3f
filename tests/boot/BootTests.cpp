/*
 * Starts the whole game and plays through what can happen between the first screen and the first
 * level: the consent, loading, a restored save, a full disk and the idle reward. Most tests pass
 * the consent first and then wait, frame by frame, for a state of the lifecycle or an object in
 * the world. A restore follows a fixed order: the lifecycle goes to SyncDown, the new data is
 * written between the begin and the end of the recovery, and the game then boots again in the same
 * process. The tests judge the result by the log of loading steps, the number of the latest
 * transaction and the player's statistics.
 */
#include "actions/InitGameTransactions.h"
#include "actions/PremiumPurchaseTransactions.h"
#include "boot/StartedGame.h"
#include "combat/abilities/AbilityManager.h"
#include "gamedb/TransactionDB.h"
#include "gamedb/model/Inventory.h"
#include "level/LevelContext.h"
#include "online/account/GooglePlayPlugin.h"
#include "online/tracking/TrackingHub.h"
#include "rules/PaidGoods.h"
#include "rules/PlayerShipConfigManager.h"
#include "rules/TutorialManager.h"

namespace velmora {
namespace {

/// Counts the requests to sign in.
struct CountingGameService : engine::Living, GameService {
    void SetListener(engine::Ref<GameServiceListener> to) override { listener = std::move(to); }
    bool IsInstalled() const override { return true; }
    bool CanBeInstalled() const override { return false; }
    void SetWebClientId(const std::string&) override {}
    // The answer comes at once, within the call, so the listener has to be set before anyone signs
    // in. Signing in doesn't change isSignedIn; a test sets that itself.
    void SignIn(const std::string& id) override { ++asked, listener->OnCallbackId(id); }
    void SignInSilent(const std::string& id) override { ++askedSilently, listener->OnCallbackId(id); }
    void SignOut(const std::string&) override {}
    bool IsSignedIn() const override { return isSignedIn; }
    bool IsSigningIn() const override { return false; }
    std::string IdToken() const override { return {}; }
    std::string UserId() const override { return {}; }
    std::string DisplayName() const override { return {}; }
    // Scores are kept in the order they arrive, so a test sees repeated or early ones too.
    void SubmitLeaderboard(const std::string&, int64_t score) override { scores.push_back(score); }
    void UnlockAchievement(const std::string&) override {}
    void ShowLeaderboards() override {}
    void ShowAchievements() override {}

    engine::Ref<GameServiceListener> listener;
    int asked = 0, askedSilently = 0;
    bool isSignedIn = false;
    std::vector<int64_t> scores;
};

// Adds what the tests below share: looking up when a loading step ran, and replacing the running
// game with a restored one.
struct Boot : StartedGame {
    // Steps and frames are two lists that belong together by position. The first run of a step
    // counts, and 0 means that it didn't run.
    uint64_t FrameOf(const std::string& step) const {
        const auto found = std::find(steps.begin(), steps.end(), step);
        return found == steps.end() ? 0 : stepFrames[found - steps.begin()];
    }
    // Restores a save that holds nothing but its number, 500. The next game therefore starts
    // empty, and whatever it books gets a higher number. The game must have reached SyncDown
    // before its database is replaced.
    void RestoreAnotherGame() {
        Life().switchState(LifecycleState::SyncDown);
        Until([&] { return State() == LifecycleState::SyncDown; });
        database.BeginServerRecovery();
        database.OverwriteDBId(500);
        ASSERT_TRUE(database.EndServerRecovery());
        Until([&] { return State() == LifecycleState::Level && world.SceneName() == "main"; });
    }
};

TEST_F(Boot, EverythingLoadsInItsOrder) {
    Until([&] { return world.FindObject("AcceptButton") != nullptr; });
    EXPECT_TRUE(steps.empty()) << "nothing before the consent";
    EXPECT_EQ(database.LatestLiveTransaction(), 0u);
    // Both lists are emptied together, because a step finds its frame by its position.
    steps.clear(), stepFrames.clear();

    ConsentAndPlay();
    const std::vector<std::string> expected = {
        "EventConfigManager::InitCo",
        "RewardedAdsManager::Initialize",
        "NotificationUtil::CancelAllNotifications",
        "ShipPartManager::InitCo",
        "AchievementConfigManager::InitCo",
        "PremiumShopConfigManager::InitCo",
        "TechtreeManager::InitCo",
        "AudioManager::InitCo",
        "LevelBackgroundConfigManager::InitCo",
        "SectorBalancing::InitCo",
        "BoostManager::InitCo",
        "DailyRaffleManager::InitCo",
        "FlyingChestConfigManager::InitCo",
        "ObjectivesManager::InitCo",
        "PremiumShopManager::InitCo",
        "PromotionManager::InitCo",
        "PlayerShipConfigManager::InitCo",
        "ShipManager::InitCo",
        "CommandGroupHelper::InitCo",
        "PromotionManager::Initialize",
        "TrackingManager::SetInstallVersion",
        "NimbraMQService::Initialize",
        "FriendsManager::Initialize",
        "MailboxManager::Initialize",
        "TrackingManager::session_start",
    };
    // The whole list is compared, so a step that is missing, added, repeated or moved fails the
    // test.
    EXPECT_EQ(steps, expected);
    // Each of these steps begins in a new frame, so that the loading screen goes on moving.
    const auto first = std::find(expected.begin(), expected.end(), "TechtreeManager::InitCo");
    const auto last = std::find(expected.begin(), expected.end(), "TrackingManager::SetInstallVersion");
    // Compares each step with the one after it and stops before the last, which is still checked
    // as the right side of the final pair. The steps before the tech tree may share a frame.
    for (auto step = first; step != last; ++step) EXPECT_LT(FrameOf(*step), FrameOf(*(step + 1))) << *step;
}

// Goes through the ways of not agreeing: refusing, going back and almost leaving. Each leads back
// to the question, and neither the state nor the database changes until the player accepts.
TEST_F(Boot, ThePlayerDecidesAboutTheConsent) {
    Click("DenyButton");
    Click("BackButton");
    Press(&engine::Input::PressBack);  // the question whether to leave
    Click("NoButton");
    Click("DenyButton");
    Press(&engine::Input::PressBack);  // closes the notice
    EXPECT_EQ(State(), LifecycleState::None);
    EXPECT_EQ(database.LatestLiveTransaction(), 0u);

    Click("AcceptButton");
    Until([&] { return State() == LifecycleState::Boot; });
    EXPECT_TRUE(Statistics().meta.DSVGOAccepted);
    EXPECT_EQ(Statistics().meta.InstallVersion, "1.6.0");
    // Three characters for the prefix and 32 after it.
    EXPECT_EQ(Statistics().meta.PlayerTrackingId.value().size(), 35u);
    EXPECT_EQ(Statistics().meta.PlayerTrackingId.value().substr(0, 3), "ID_");
}

TEST_F(Boot, WhoLeavesAtTheConsentLeavesNoTrace) {
    Until([&] { return world.FindObject("AcceptButton") != nullptr; });
    Press(&engine::Input::PressBack);
    Click("YesButton");
    EXPECT_TRUE(application.IsQuitting());
    // Closing is a moment at which a running game may save, so it is tried here before the check
    // for an empty database.
    application.RequestClose();
    EXPECT_EQ(database.LatestLiveTransaction(), 0u) << "nothing is saved before the game has begun";
}

// Managers outlive the restore because the process goes on. What they remember of the old game has
// to go, and what they have subscribed to must not be subscribed to again.
TEST_F(Boot, ARestoredGameStartsInTheSameProcess) {
    TrackingHub hub;
    ConsentAndPlay();
    const std::string trackingId = Statistics().meta.PlayerTrackingId.value();
    steps.clear();
    // The ability is looked up anew at each use, so the test doesn't depend on a pointer from
    // before the restore.
    const auto firstAbility = [] { return PlayerShipConfigManager::Instance().AllAbilities().front(); };
    AbilityManager::Instance().UseAbility(*firstAbility());
    RestoreAnotherGame();
    // The ability was used in the old game, and the restored one must not inherit its waiting
    // time.
    EXPECT_EQ(AbilityManager::Instance().GetState(firstAbility()), AbilityState::Available);
    // The restarted game books its own first transactions on top of the restored number 500.
    EXPECT_GT(database.LatestLiveTransaction(), 500u);
    EXPECT_TRUE(Statistics().meta.DSVGOAccepted) << "the consent from before the restore still counts";
    EXPECT_NE(Statistics().meta.PlayerTrackingId.value_or(""), trackingId);
    // The log was emptied after the first start, so this is the one run that belongs to the
    // restart.
    EXPECT_EQ(HowOften("ShipManager::InitCo"), 1);

    RestoreAnotherGame();
    int updates = 0;
    // A subscriber that hears of an updated id asks for it here. The number of calls therefore
    // tells how many subscriptions have survived two restores.
    hub.AddGetTrackingIdDelegate([&] {
        ++updates;
        return std::pair<std::string, std::string>();
    });
    hub.NotifyUpdatedTrackingId();
    EXPECT_EQ(updates, 1) << "a restart in the same process doesn't subscribe twice";
}

// The restore itself succeeds. Afterwards one file is emptied and further writes are refused, so
// the database can't be opened for the next start.
TEST_F(Boot, ARestoredGameThatCantStartSaysWhy) {
    ConsentAndPlay();
    Life().switchState(LifecycleState::SyncDown);
    Until([&] { return State() == LifecycleState::SyncDown; });
    database.BeginServerRecovery();
    ASSERT_TRUE(database.EndServerRecovery());
    files.Write("a.db", {});
    files.RefuseAt(0, 1000);
    Frames(20);
    ASSERT_FALSE(database.IsReady());
    const engine::Object* fault = world.FindObject("Fault");
    ASSERT_TRUE(fault);
    // The panel can be in the world while it is hidden, so finding it isn't enough.
    EXPECT_TRUE(fault->IsActive());
}

TEST_F(Boot, ARestoreInterruptedByAFullDiskStartsNoGame) {
    ConsentAndPlay();
    Life().switchState(LifecycleState::SyncDown);
    Until([&] { return State() == LifecycleState::SyncDown; });
    database.BeginServerRecovery();
    database.OverwriteDBId(500);
    // The first number is how many accesses still succeed. Four are enough to decide on the
    // restore, and the ones that would carry it out fail.
    files.RefuseAt(4, 1000);  // by then the restore is decided, but not carried out
    ASSERT_FALSE(database.EndServerRecovery());
    Frames(20);
    EXPECT_TRUE(world.FindObject("Fault") && world.FindObject("Fault")->IsActive());
    // Neither the old game nor a half restored one may go on from here.
    EXPECT_NE(State(), LifecycleState::Level);
}

// A restore replaces the database, and with it the purchase booked there. The paid goods are
// therefore kept apart before the restore and booked again in the new game.
TEST_F(Boot, WhatWasPaidForComesIntoTheRestoredGame) {
    ConsentAndPlay();
    using Purchase = transaction::PremiumPurchaseTransaction_v5;
    Purchase purchase(Purchase::AppStoreId::GooglePlay, "CrystalsHandful", "", "order-1", "",
                      platform.clock.UtcNow());
    purchase.AddCrystals(100);
    ASSERT_TRUE(database.ApplyTransaction(purchase));
    ASSERT_TRUE(savegame::KeepPaidGoods({}, true));
    RestoreAnotherGame();
    // The restored save was empty, so these 100 crystals can only come from the purchase, and they
    // came once.
    EXPECT_EQ(database.Inventory().Currencies.Crystals, 100);
    EXPECT_GT(database.LatestLiveTransaction(), 500u);
}

TEST_F(Boot, AFirstStartOnAFullDiskBeginsNoGame) {
    Until([&] { return world.FindObject("AcceptButton") != nullptr; });
    // The room that is left is too small for the record of a new game, so accepting can't be
    // saved.
    files.LimitRoom(20);
    Click("AcceptButton");
    Until([&] { return world.FindObject("Fault")->IsActive(); });
    EXPECT_NE(world.FindObject("Fault/Panel/Story")->Get<engine::Text>()->GetText().find("disk"),
              std::string::npos);

    // Whatever else happens from here on must not become the player's first record.
    files.EndLimit();
    // There is room again, so a save would now succeed. Running on, pausing, resuming and closing
    // are tried as occasions for one.
    Frames(100);
    application.SetPaused(true);
    application.SetPaused(false);
    application.RequestClose();
    EXPECT_EQ(database.LatestLiveTransaction(), 0u);
    // The file may be there, as long as nothing is in it.
    EXPECT_FALSE(files.Exists("transactions.dat") && files.Size("transactions.dat") != 0u);
}

// The restored save is three hours old and was made during a session. Those hours count as time
// away, which the idle reward pays, and not as a session that went on.
TEST_F(Boot, TheTimeBeforeARestoreIsPaidAndNotCountedAsPlayed) {
    ConsentAndPlay();
    const engine::DateTime now = platform.clock.UtcNow();
    Life().switchState(LifecycleState::SyncDown);
    Until([&] { return State() == LifecycleState::SyncDown; });
    // Saved on another device, in the middle of a session three hours ago.
    transaction::TransactionDB saved("ACK");
    saved.SetLatestTransaction(500);
    // The copy keeps the consent and whatever else the running game has set, so the restart isn't
    // held up by the consent. The lines below change just what matters here.
    saved.Statistics = Statistics();
    // Below this sector there is no offline progression, and the restart would go on without an
    // idle reward.
    saved.Statistics.progress.SetHighestSector(GlobalConfig::Instance().OfflineProgression.UnlockSector);
    saved.Statistics.progress.LastSessionStart = now - engine::TimeSpan::FromHours(3);
    saved.Statistics.progress.LastIdleReward = now - engine::TimeSpan::FromHours(3);
    saved.Statistics.progress.PlayTime = 10;
    database.BeginServerRecovery();
    ASSERT_TRUE(database.OverwriteStatisticsData(saved.Statistics.WritePartition()));
    database.OverwriteDBId(500);
    ASSERT_TRUE(database.EndServerRecovery());

    // Whatever the first game left pending is dropped, so a reward found later comes from the
    // restored save.
    context.ClearPendingIdleReward();
    Life().switchState(LifecycleState::Boot);
    Until([&] { return State() == LifecycleState::IdleReward; });
    EXPECT_TRUE(context.PendingIdleReward());
    // Showing the report doesn't yet move the time of the last reward. The tolerance of 0.001
    // hours is 3.6 seconds.
    EXPECT_NEAR((now - Statistics().progress.LastIdleReward).Hours(), 3, 0.001);
    Click("Report/Take");
    Until([&] { return State() == LifecycleState::Level; });
    Frames(10);
    // Had the session from the save been carried on, its three hours would have been recorded here
    // as played.
    EXPECT_EQ(TutorialManager::Instance().GetTutorialKey("PROGRESS_TIME_TRACKING", 0), 0);
}

TEST_F(Boot, ThePlayerIsToldOfLostProgress) {
    // A game from an earlier start, of which only the state that the backend has confirmed is left.
    {
        // This manager works on the same files as the game. The block ends its life before the
        // game opens them.
        transaction::TransactionDBManager earlier;
        engine::RunToEnd(earlier.Initialize());
        transaction::InitGameTransaction_v4 newGame(1, "", "Linux", "", platform.clock.UtcNow());
        ASSERT_TRUE(earlier.ApplyTransaction(newGame));
        ASSERT_TRUE(earlier.ApplyTransaction(transaction::AcceptDSGVOTransaction(true)));
        // Confirming everything up to the latest transaction brings the consent into the confirmed
        // state, which survives the next step.
        earlier.ApplyAckTransactions(earlier.LatestLiveTransaction());
    }
    // Both files of the live state are emptied, so the game has to fall back on the confirmed one.
    for (const char* name : {"LIVEa.db", "LIVEb.db"}) ASSERT_TRUE(files.Write(name, {}));

    Until([&] { return world.FindObject("ProgressWentBack") != nullptr; });
    Frames(60);
    EXPECT_EQ(State(), LifecycleState::None) << "the game waits until the notice is closed";
    Click("Close");
    // Nobody accepts the consent in this test. The level is reached because the confirmed state
    // already holds it.
    Until([&] { return State() == LifecycleState::Level; });
    EXPECT_TRUE(Statistics().meta.DSVGOAccepted);
}

TEST_F(Boot, AConfirmedChangelogIsRemembered) {
    ConsentAndPlay();
    // Calls the handler directly, without opening the changelog. The version is part of the key,
    // so the changelog of another version has a key of its own.
    world.Find<ApplicationLifecycle>()->OnChangelogConfirmed();
    EXPECT_TRUE(TutorialManager::Instance().ExistsTutorialKey("changelog_1.6.0"));
}

// Whether the player was already asked is stored in the saved game. A plain restart therefore
// signs in silently, while a restored game that lacks this note asks with a window again.
TEST_F(Boot, TheGameServiceIsAskedWithAWindowOnlyOnce) {
    CountingGameService service;
    GameService::Current = &service;
    GooglePlayPlugin plugin;
    ConsentAndPlay();
    EXPECT_EQ(service.asked, 1);
    RestoreAnotherGame();  // which doesn't know that the service was asked
    EXPECT_EQ(service.asked, 2);
    // This time the game goes through SyncDown without a recovery, so it keeps its data and knows
    // that it has asked.
    Life().switchState(LifecycleState::SyncDown);
    Until([&] { return State() == LifecycleState::SyncDown; });
    Until([&] { return State() == LifecycleState::Level; });
    // One silent request in total also shows that neither of the two starts before was silent.
    EXPECT_EQ(service.askedSilently, 1);
}

TEST_F(Boot, TheGameServiceHearsHowFarThePlayerHasComeAtEachStartAndJump) {
    CountingGameService service;
    service.isSignedIn = true;
    GameService::Current = &service;
    ConsentAndPlay();
    Until([] { return LevelContext::Instance()->State() == LevelState::LevelEnemies; });
    EXPECT_EQ(service.scores, std::vector<int64_t>{1});
    // More than enough kills to finish the sector, so the jump is due as soon as it is allowed.
    Statistics().progress.KilledEnemiesInSector = 1000;
    // This triggers the jump within the call. No frame runs before the check, so the score of 2
    // must have been sent right away.
    LevelContext::Instance()->EnableAutoTriggerLevelEnemies();
    EXPECT_EQ(service.scores, (std::vector<int64_t>{1, 2}))
        << "the new score is sent before the jump is shown";
}

}  // namespace
}  // namespace velmora
