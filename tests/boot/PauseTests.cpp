/*
 * Drives a game through pauses, nights away, sleeps of the machine and presses of the back key,
 * and checks what is then paid, saved and shown. A test pauses the application, moves
 * platform.clock by hand and resumes; the lifecycle goes back to where it was or on to IdleReward.
 * LastIdleReward is the moment from which time away counts, and a pending idle reward holds it in
 * place until it is cleared. Many tests therefore clear the pending reward first, and wait for
 * both the state Level and the scene "main", which don't change at the same moment.
 */
#include "actions/SectorTransactions.h"
#include "boot/StartedGame.h"
#include "core/BackKey.h"
#include "core/config/shop/DesktopStoreConfig.h"
#include "core/config/shop/PremiumShopItemConfig.h"
#include "core/time/TimeManager.h"
#include "device/DesktopStore.h"
#include "device/NotificationUtil.h"
#include "engine/EnumNames.h"
#include "gamedb/model/Inventory.h"
#include "gamedb/model/ShipData.h"
#include "level/LevelContext.h"
#include "rules/BoostHelper.h"
#include "rules/OfflineSimulator.h"
#include "rules/PremiumShopConfigManager.h"
#include "rules/ShipPartManager.h"
#include "rules/TutorialManager.h"
#include "screens/rewards/ShipPartBoosterFXScreen.h"
#include "screens/shops/Checkout.h"
#include "ui/LoadingCanvas.h"
#include "ui/OpenScreen.h"

namespace velmora {
namespace {

using enum LifecycleState;

struct Pause : StartedGame {
    Pause() { ConsentAndPlay(); }

    void GoTo(LifecycleState state) {
        Life().switchState(state);
        Until([&] { return State() == state; });
    }
    // The clock moves only while the application is paused, so the game sees all of it as time
    // away. The frames after it let the change of state that the return sets off take place.
    void StayAway(double seconds) {
        application.SetPaused(true);
        platform.clock.Advance(engine::TimeSpan::FromSeconds(seconds));
        application.SetPaused(false);
        Frames(3);
    }
    int PlayTimeMark() const {
        return TutorialManager::Instance().GetTutorialKey("PROGRESS_TIME_TRACKING", 0);
    }

    struct Phone : engine::Living, NotificationService {
        Phone() { Current = this; }
        void Schedule(const LocalNotification&) override { ++scheduled; }
        void CancelAll() override { scheduled = 0; }
        int scheduled = 0;
    } phone;
};

TEST_F(Pause, ThePlayerComesBackToWhereTheyWere) {
    const int unlocked = GlobalConfig::Instance().OfflineProgression.UnlockSector;
    struct Case {
        LifecycleState before;
        double seconds;
        int sector;
        bool collects;
    };
    // The cases sit on both sides of two conditions. 150 seconds away pay nothing and 151 do, but
    // only from the unlock sector on: one sector below it, 9999 seconds pay nothing either.
    for (const Case& test : std::vector<Case>{{Level, 150, unlocked, false},
                                              {Level, 151, unlocked, true},
                                              {Level, 9999, unlocked - 1, false},
                                              {Hangar, 10, unlocked, false},
                                              {Hangar, 151, unlocked, true},
                                              {TimeWarp, 10, unlocked, false},
                                              {TimeWarp, 151, unlocked, true},
                                              {DimensionJump, 151, unlocked, true},
                                              {BossDimension, 10, unlocked, false}}) {
        SCOPED_TRACE(std::to_string(static_cast<int>(test.before)) + " for " + std::to_string(test.seconds));
        if (State() != Level) GoTo(Level);
        Until([&] { return world.SceneName() == "main"; });
        Frames(3);
        if (test.before != Level) GoTo(test.before);
        // What a pause reads is set only after arriving, and the steps and the version are taken
        // last, so that nothing from the way here is counted.
        Statistics().progress.SetHighestSector(test.sector);
        context.ClearPendingIdleReward();
        EXPECT_EQ(phone.scheduled, 0) << "reminders are cancelled when the player comes back";
        steps.clear();
        const uint64_t version = database.LatestLiveTransaction();

        application.SetPaused(true);
        EXPECT_EQ(State(), Suspended);
        EXPECT_EQ(database.LatestLiveTransaction(), version + 2)
            << "a pause saves two records: its time, and the end of the session";
        EXPECT_EQ(phone.scheduled > 0, test.sector >= unlocked);
        platform.clock.Advance(engine::TimeSpan::FromSeconds(test.seconds));
        application.SetPaused(false);
        // No frame has run since the return: whether there is a reward, or the old state is back,
        // is decided within SetPaused(false).
        EXPECT_EQ(context.PendingIdleReward(), test.collects);
        if (test.collects) {
            Until([&] { return log.Has("switching state Resume -> IdleReward"); });
            Click("Report/Take");
            Until([&] { return State() == Level; });
        } else {
            EXPECT_EQ(State(), test.before);
            Frames(60);  // the change of scenes goes on
        }
    }
}

/// The player goes away for a night in each lifecycle state, also while the game still loads.
struct Night : StartedGame, testing::WithParamInterface<LifecycleState> {
    // Seven hours stay below the eight that are paid at most, so the whole night counts.
    static constexpr double kHours = 7;

    // Unlike in Pause, no frames follow, so that a test can catch a state as short as Resume.
    void StayAway(double hours) {
        application.SetPaused(true);
        platform.clock.Advance(engine::TimeSpan::FromHours(hours));
        application.SetPaused(false);
    }
    void Reach(LifecycleState state) {
        Click("AcceptButton");
        // Statistics and ship are changed as soon as this step has run, before the first return
        // below, so each state begins with the same sector and the same levels.
        Until([&] { return HowOften("RewardedAdsManager::Initialize") > 0; });
        Statistics().progress.SetHighestSector(GlobalConfig::Instance().OfflineProgression.UnlockSector);
        Ship().upgrades.IncLevel(ShipPropertyType::MachineGun, 5);
        if (state == None) return;  // while the game loads
        if (state == Boot) return Until([&] { return State() == Boot; });
        Click("Report/Take");
        Until([&] { return State() == Level && world.SceneName() == "main"; });
        Frames(3);
        if (state == Level) return;
        if (state == Advertisment) return Life().SwitchToAdvertismentMode();
        if (state == Suspended) return application.SetPaused(true);
        // 0.1 hours are 360 seconds, more than the 150 that go unpaid, so the return leads through
        // Resume to IdleReward. switchState isn't used for these two.
        if (state == Resume || state == IdleReward) StayAway(0.1);
        if (state != Resume && state != IdleReward) Life().switchState(state);
        Until([&] { return State() == state; });
    }
    /// What the ship earns in that time, from where it is now.
    static double Earnings(double hours) {
        // The simulator starts from the player's present state, so this has to be called before
        // the reward is taken and the ship moves on. 7 hours become 25200 seconds in a single run.
        OfflineSimulator night = OfflineSimulator::OfPlayer(false);
        night.Simulate(hours * 3600);
        return BoostHelper::CalculateBoostedValueWithoutTemporaryBoosts(night.CollectedCredits(),
                                                                        BoostQueryType::CreditsDrop);
    }
};

TEST_P(Night, IsPaidWhereverItBegins) {
    Reach(GetParam());
    ASSERT_EQ(State(), GetParam());
    StayAway(kHours);
    Frames(3);
    // 0.01 hours are 36 seconds, too short to be paid by themselves. A return that counted only
    // the last absence would lose the night.
    StayAway(0.01);  // a moment's look at another program takes nothing away
    Until([&] { return world.FindObject("Report/Take") != nullptr; });
    const double& credits = database.Inventory().Currencies.Credits;
    const double before = credits, earned = Earnings(kHours);
    Click("Report/Take");
    Until([&] { return State() == Level && world.SceneName() == "main"; });
    EXPECT_GT(earned, 0);
    EXPECT_NEAR(credits - before, earned, earned * 0.05);
}

INSTANTIATE_TEST_SUITE_P(InEachState, Night,
                         testing::Values(None, Boot, IdleReward, Level, DimensionJump, Suspended, Resume,
                                         Advertisment, Shop, SyncDown, Hangar, TimeWarp, BossDimension),
                         [](const auto& state) { return std::string(engine::EnumName(state.param)); });

/// The store of a phone, whose purchase dialog stays open while the game is in the background.
struct NightInTheStore : StartedGame, testing::WithParamInterface<const char*> {
    // The store is put in place before ConsentAndPlay, so the game starts with it. `question` and
    // `store` already exist here, as members are built before this body.
    NightInTheStore() {
        PurchaseService::Current = &store;
        world.Add(store);
        ConsentAndPlay();
        Statistics().progress.SetHighestSector(GlobalConfig::Instance().OfflineProgression.UnlockSector);
        Ship().upgrades.IncLevel(ShipPropertyType::MachineGun, 5);
        Frames(60);
    }

    struct Question : engine::Living, StoreWindow {
        Question() { Current = this; }
        void Ask(const StoreProduct&, engine::Callback<StoreAnswer> callback) override { answer = callback; }
        engine::Callback<StoreAnswer> answer;
    } question;
    DesktopStore store{
        [] { return engine::Assets::Load<DesktopStoreConfig>("Config/DesktopStore")->Shelf(); }};
};

TEST_P(NightInTheStore, CostsNeitherTheNightNorTheGoods) {
    // The parameter is a const char*; the std::string makes this a comparison of texts, not of
    // pointers.
    const bool isPaidBefore = GetParam() == std::string("PaidInTheEvening");
    const auto& owned = database.Inventory().Currencies;
    const double crystals = owned.Crystals, credits = owned.Credits;
    const auto crate = PremiumShopConfigManager::Instance().GetPremiumShopItemById("CrystalsCrate");
    ui::Checkout::Instance()->Buy(crate, {});
    ASSERT_EQ(State(), Shop);
    // In the evening, the answer comes before the game goes away. In the morning, it reaches a
    // game that has just resumed and owes the player a night as well.
    if (isPaidBefore) question.answer(StoreAnswer::Paid);
    application.SetPaused(true);
    platform.clock.Advance(engine::TimeSpan::FromHours(7));
    application.SetPaused(false);
    if (!isPaidBefore) question.answer(StoreAnswer::Paid);
    Click("Report/Take");
    Until([&] { return State() == Level && world.SceneName() == "main"; });
    Frames(60);
    EXPECT_EQ(owned.Crystals, crystals + 1200);
    EXPECT_GT(owned.Credits, credits);
    EXPECT_FALSE(LoadingCanvas::Instance()->IsBlocking()) << "the screen no longer waits for the store";

    const auto areShown = [] {
        return ScreenController::UiFxOverlayInstance()->GetCurrentScreenId() == "Rewards";
    };
    Until([] {
        BackKey::Press();  // takes what the night's bosses have dropped
        return LevelContext::Instance()->State() == LevelState::LevelEnemies;
    });
    TutorialManager::Instance().Reset();  // a lesson would come first
    Frames(4);
    EXPECT_FALSE(areShown()) << "rewards wait for a tap: without a player, they would hold up the fight";
    engine::Input::Current().Tap({270, 480});
    Frames(4);
    EXPECT_TRUE(areShown());
}

INSTANTIATE_TEST_SUITE_P(Goods, NightInTheStore, testing::Values("PaidInTheEvening", "PaidInTheMorning"),
                         [](const auto& when) { return std::string(when.param); });

TEST_F(Pause, TheTimeAwayIsPaidOnce) {
    auto& progress = Statistics().progress;
    progress.SetHighestSector(GlobalConfig::Instance().OfflineProgression.UnlockSector);
    Ship().upgrades.IncLevel(ShipPropertyType::MachineGun, 5);
    const double& credits = database.Inventory().Currencies.Credits;
    // Each call starts with no reward pending, and measures from just before the pause until the
    // reward is taken and the level is back.
    const auto earnedIn = [&](double hours) {
        context.ClearPendingIdleReward();
        const double before = credits;
        StayAway(hours * 3600);
        Click("Report/Take");
        Until([&] { return State() == Level && world.SceneName() == "main"; });
        EXPECT_GE(progress.LastIdleReward, platform.clock.UtcNow() - engine::TimeSpan::FromSeconds(16));
        return credits - before;
    };
    // This first result is dropped, because the ship still gets further in it. Once a boss has
    // stopped it, two absences start alike and can be compared.
    earnedIn(8);  // until a boss stops the ship
    const double day = earnedIn(8);
    EXPECT_GT(day, 0);
    EXPECT_NEAR(earnedIn(100), day, day * 0.01) << "no more than eight hours are paid";

    const double before = credits;
    StayAway(10);
    EXPECT_EQ(credits, before);
}

TEST_F(Pause, WhileAnIdleRewardIsPendingItsStartStays) {
    context.SetPendingIdleReward();
    const engine::DateTime last = Statistics().progress.LastIdleReward;
    // The first absence of 60 seconds leaves the start alone, or the time that is still owed would
    // be lost. With nothing pending, the same absence moves it on.
    StayAway(60);
    EXPECT_EQ(Statistics().progress.LastIdleReward, last);
    context.ClearPendingIdleReward();
    StayAway(60);
    EXPECT_GT(Statistics().progress.LastIdleReward, last);
}

/// While another saved game replaces this one, there is no fight to pause.
TEST_F(Pause, WhereAPauseIsRefusedOnlyTheSessionEnds) {
    GoTo(SyncDown);
    steps.clear();
    const uint64_t version = database.LatestLiveTransaction();
    application.SetPaused(true);
    platform.clock.Advance(engine::TimeSpan::FromMinutes(60));
    application.SetPaused(false);
    EXPECT_EQ(State(), SyncDown);
    EXPECT_TRUE(log.Has("Not allowed transition from SyncDown -> Suspended"));
    EXPECT_TRUE(log.Has("Not allowed transition from SyncDown -> Resume"));
    EXPECT_EQ(HowOften("TrackingManager::session_end"), 1);
    EXPECT_EQ(HowOften("TrackingManager::session_start"), 0);
    application.RequestClose();
    EXPECT_EQ(database.LatestLiveTransaction(), version)
        << "no session's end is saved: a restored game's session may be weeks old";
}

TEST_F(Pause, TheBackKeyAsksBeforeTheGameEnds) {
    Frames(60);  // until the curtain has gone
    const auto handler = engine::Callback<>::Do([] {});
    // While this handler is registered, it gets the key in place of the question. It has to be
    // taken off again, or the presses below would go to it too.
    BackKey::RegisterCallback(handler);
    Press(&engine::Input::PressBack);
    EXPECT_FALSE(world.FindObject("ExitGameScreen")) << "another handler has taken the back key";
    BackKey::UnregisterCallback(handler);

    Press(&engine::Input::PressBack);
    Frames(60);
    // The question stops the game, so the time factor shows whether it is open: 0 after the first
    // press, 1 after the second closes it. The third press opens it again for YesButton.
    EXPECT_EQ(TimeManager::Instance().TimeFactor(), 0);
    Press(&engine::Input::PressBack);
    Frames(60);
    EXPECT_EQ(TimeManager::Instance().TimeFactor(), 1);
    Press(&engine::Input::PressBack);
    // A pending reward would hold LastIdleReward back, and the exit couldn't bring it up to the
    // present.
    context.ClearPendingIdleReward();
    Click("YesButton");
    EXPECT_TRUE(application.IsQuitting());
    EXPECT_EQ(Statistics().progress.LastIdleReward,
              platform.clock.UtcNow() - engine::TimeSpan::FromSeconds(1 / 64.0));
}

/// The back key doesn't close a screen with boxes of ship parts, but asks whether to leave the game.
TEST_F(Pause, AMenuStillStopsTheGameWhenThePlayerDecidesToStay) {
    const auto boxes = std::make_shared<ui::ShipPartBoosterFXConfig>();
    boxes->AddShipPart(*ShipPartManager::Instance().GetByType(ShipPartType::Wing).front(), {});
    OpenScreen(ScreenReference<ui::ShipPartBoosterFXConfig>("screens/ShipPartBoosterFX"), boxes,
               &ui::ShipPartBoosterFXConfig::CloseCallback);
    Frames(60);
    Press(&engine::Input::PressBack);
    EXPECT_TRUE(world.FindObject("ExitGameScreen"));
    Press(&engine::Input::PressBack);
    Frames(60);
    // The second press closes only the question. The screen with the boxes is still open and keeps
    // the factor at 0, where without it the game would go on at 1.
    EXPECT_EQ(TimeManager::Instance().TimeFactor(), 0);
}

TEST_F(Pause, AClosedGameEarnsFromWhenItWasMinimised) {
    context.ClearPendingIdleReward();
    application.SetPaused(true);
    // The pause has set the start of the time away. Closing 90 minutes later mustn't move it, or
    // these minutes would go unpaid, and there is nothing new to save.
    const engine::DateTime left = Statistics().progress.LastIdleReward;
    const uint64_t version = database.LatestLiveTransaction();
    platform.clock.Advance(engine::TimeSpan::FromMinutes(90));
    application.RequestClose();
    EXPECT_TRUE(application.IsQuitting());
    EXPECT_EQ(Statistics().progress.LastIdleReward, left);
    EXPECT_EQ(database.LatestLiveTransaction(), version);
}

/// LastIdleReward has to keep up with the clock while the player plays. Otherwise played time would count as
/// time away after a hard end, or on the player's other device, and use up boosts.
TEST_F(Pause, TimePlayedIsNoTimeAway) {
    using engine::TimeSpan;
    const auto away = [&] {
        return (platform.clock.UtcNow() - Statistics().progress.LastIdleReward).Minutes();
    };
    // A minute is 60 frames of one second each, so play(3) is 180 frames.
    const auto play = [&](int minutes) { Frames(minutes * 60, 1); };
    play(3);
    EXPECT_LE(away(), 1.1);
    Statistics().progress.SetHighestSector(GlobalConfig::Instance().OfflineProgression.UnlockSector - 1);
    StayAway(20 * 3600);
    play(1);
    EXPECT_LE(away(), 1.1) << "before the unlock sector, time away isn't paid but counts as over";

    platform.clock.Advance(TimeSpan::FromHours(5));
    // LastIdleReward follows the clock while it is 5 hours ahead. When the clock goes back, it has
    // to come back too, or time away would be negative.
    play(2);
    platform.clock.Advance(TimeSpan::FromHours(-5));
    play(2);
    EXPECT_GE(away(), 0) << "LastIdleReward isn't in the future after the clock was ahead for a while";
    const engine::DateTime now = platform.clock.UtcNow();
    // The clock is behind for two frames only. If LastIdleReward went back with it and stayed
    // there, about 300 minutes would count as time away.
    platform.clock.SetUtc(now - TimeSpan::FromHours(5));
    Frames(2);
    platform.clock.SetUtc(now);
    play(2);
    EXPECT_LE(away(), 1.1) << "LastIdleReward keeps up after the clock was behind for a moment";

    TimeManager::Instance().SetTimeFactor(0);
    const engine::DateTime last = Statistics().progress.LastIdleReward;
    play(5);
    EXPECT_EQ(Statistics().progress.LastIdleReward, last)
        << "while the game stands still, the player may play on another device";
}

TEST_F(Pause, ASleepOfTheMachineIsAPause) {
    auto& progress = Statistics().progress;
    progress.SetHighestSector(GlobalConfig::Instance().OfflineProgression.UnlockSector);
    const auto night = engine::TimeSpan::FromHours(8);
    const std::function<void()> sleeps[] = {[&] { platform.clock.Sleep(night); },
                                            [&] {  // only the program was stopped
                                                platform.clock.Advance(night);
                                                platform.clock.SetRealSeconds(night.Seconds());
                                            }};
    for (const auto& sleep : sleeps) {
        context.ClearPendingIdleReward();
        platform.clock.SetRealSeconds(0);
        // NoticeSleep has to have looked once just before, so that the call after the sleep finds
        // only the night as a gap.
        application.NoticeSleep();
        const engine::DateTime left = platform.clock.UtcNow();
        const double played = progress.RealPlayTime();
        sleep();
        application.NoticeSleep();
        EXPECT_EQ(progress.LastIdleReward, left) << "the time asleep is still to be paid";
        EXPECT_NEAR(progress.RealPlayTime(), played, 0.1);
        EXPECT_TRUE(context.PendingIdleReward());
        Until([&] { return State() == IdleReward; });
        Click("Report/Take");
        Until([&] { return State() == Level && world.SceneName() == "main"; });
    }

    // A game in the background was left before the machine fell asleep.
    context.ClearPendingIdleReward();
    application.SetPaused(true);
    const engine::DateTime minimised = progress.LastIdleReward;
    platform.clock.Sleep(engine::TimeSpan::FromHours(1));
    application.NoticeSleep();
    // The pause has already set the start. Noticing the sleep mustn't move it, nor wake a game
    // that is still in the background.
    EXPECT_EQ(progress.LastIdleReward, minimised);
    EXPECT_TRUE(application.IsPaused());
}

TEST_F(Pause, APauseAtAnyMomentOfAChangeOfSceneLeavesNobodyStuck) {
    auto& progress = Statistics().progress;
    progress.SetHighestSector(GlobalConfig::Instance().OfflineProgression.UnlockSector);
    // Whichever scene was on its way, the pause leads back to the sector.
    const auto settle = [&] {
        // Reaching Level once isn't enough: a change of scene that was still under way could take
        // the game off again, so it is checked anew 100 frames later.
        Until([&] { return State() == Level && world.SceneName() == "main"; });
        Frames(100);
        EXPECT_EQ(State(), Level);
        EXPECT_EQ(world.SceneName(), "main");
    };
    // The pause comes 0, 1 or 2 frames after the change began. The loop ends with the first round
    // that fails, since later ones would start from an unknown state.
    for (int frames = 0; frames < 3 && !HasFailure(); ++frames) {
        SCOPED_TRACE(std::to_string(frames) + " frames later");
        for (const LifecycleState target : {Hangar, BossDimension}) {
            context.ClearPendingIdleReward();
            Life().switchState(target);
            Frames(frames);
            const engine::DateTime left = platform.clock.UtcNow();
            StayAway(200);
            Click("Report/Take");
            settle();
            EXPECT_GT(progress.LastIdleReward, left) << "the time away was paid";
        }
        // Here the change that is cut short is the one from IdleReward back to Level. 10 seconds
        // pay nothing, so the game gets there without another report to click away.
        StayAway(200);
        Until([&] { return State() == IdleReward; });
        Life().switchState(Level);
        Frames(frames);
        StayAway(10);
        settle();
    }
}

TEST_F(Pause, AFullDiskIsShownForAsLongAsItLasts) {
    const engine::Object& notice = *world.FindObject("DiskFull/Notice");
    const auto play = [&] {
        return database.ApplyTransaction(transaction::KillLevelEnemyTransaction(1, true));
    };
    Frames();
    EXPECT_FALSE(notice.IsActive());
    files.LimitRoom(0);
    // CheckDiskSpace isn't called in this test: the game has to notice by itself that the room is
    // gone, and that it is back.
    EXPECT_FALSE(play());
    Frames(300);
    EXPECT_TRUE(notice.IsActive());
    files.EndLimit();
    Frames(200);
    EXPECT_FALSE(notice.IsActive()) << "the notice goes once there is room, even if nothing was booked since";
    EXPECT_TRUE(play());
}

TEST_F(Pause, WithoutALayerForTheQuestionTheGameGoesOn) {
    world.FindObject("UiFxOverlay")->Destroy();
    Frames();
    Press(&engine::Input::PressBack);
    // A stopped game without a question on the screen could not be set going again, so the factor
    // has to stay 1.
    EXPECT_EQ(TimeManager::Instance().TimeFactor(), 1);
}

TEST_F(Pause, PlayedTimeIsMarked) {
    auto& progress = Statistics().progress;
    struct Case {
        int mark, played, expected;
    };
    // The steps grow with the time played. From 600 the mark goes to 660, but from 660 the next is
    // 900: 700 doesn't reach it, 901 does. Later steps lead from 10800 to 11700 and from 12600 to
    // 14400. At 604799 played the mark still moves, at 604801 it no longer does.
    for (const Case& test : std::vector<Case>{{0, 59, 0},
                                              {0, 65, 60},
                                              {600, 700, 660},
                                              {660, 700, 660},
                                              {660, 901, 900},
                                              {1800, 2101, 2100},
                                              {10800, 11701, 11700},
                                              {12600, 14401, 14400},
                                              {600000, 604799, 601200},
                                              {600000, 604801, 600000}}) {
        SCOPED_TRACE(test.played);
        TutorialManager::Instance().SetTutorialKey("PROGRESS_TIME_TRACKING", test.mark);
        progress.LastSessionStart = {};
        progress.PlayTime = test.played;
        Frames();
        EXPECT_EQ(PlayTimeMark(), test.expected) << "the mark moves by at most one step in a frame";
    }
}

}  // namespace
}  // namespace velmora
