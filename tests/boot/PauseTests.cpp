#include "boot/StartedGame.h"
#include "core/BackKey.h"
#include "core/time/TimeManager.h"
#include "device/NotificationUtil.h"
#include "gamedb/model/Inventory.h"
#include "gamedb/model/ShipData.h"
#include "rules/TutorialManager.h"

namespace velmora {
namespace {

using enum LifecycleState;

struct Pause : StartedGame {
    Pause() { ConsentAndPlay(); }

    void GoTo(LifecycleState state) {
        Life().switchState(state);
        Until([&] { return State() == state; });
    }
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
    for (const Case& test : std::vector<Case>{{Level, 150, unlocked, false},
                                              {Level, 151, unlocked, true},
                                              {Level, 9999, unlocked - 1, false},
                                              {Hangar, 10, unlocked, false},
                                              {Hangar, 151, unlocked, true},
                                              {BossDimension, 10, unlocked, false}}) {
        SCOPED_TRACE(std::to_string(static_cast<int>(test.before)) + " for " + std::to_string(test.seconds));
        if (State() != Level) GoTo(Level);
        Until([&] { return world.SceneName() == "main"; });
        Frames(3);
        if (test.before != Level) GoTo(test.before);
        Statistics().progress.SetHighestSector(test.sector);
        context.ClearPendingIdleReward();
        EXPECT_EQ(phone.scheduled, 0) << "cancelled when the player came back";
        steps.clear();
        const uint64_t version = database.LatestLiveTransaction();

        application.SetPaused(true);
        EXPECT_EQ(State(), Suspended);
        EXPECT_EQ(database.LatestLiveTransaction(), version + 2) << "the moment, and the end of the session";
        EXPECT_EQ(phone.scheduled > 0, test.sector >= unlocked);
        platform.clock.Advance(engine::TimeSpan::FromSeconds(test.seconds));
        application.SetPaused(false);
        EXPECT_EQ(context.PendingIdleReward(), test.collects);
        if (test.collects) {
            Until([&] { return log.Has("switching state Resume -> IdleReward"); });
            Until([&] { return State() == Level; });  // the stand-in of its screen leads on
        } else {
            Until([&] { return State() == test.before; });
        }
    }
}

TEST_F(Pause, TheTimeAwayIsPaidOnce) {
    auto& progress = Statistics().progress;
    progress.SetHighestSector(GlobalConfig::Instance().OfflineProgression.UnlockSector);
    const_cast<transaction::db::ShipData&>(database.ShipData())
        .upgrades.IncLevel(ShipPropertyType::MachineGun, 5);
    const double& credits = database.Inventory().Currencies.Credits;
    const auto earnedIn = [&](double hours) {
        context.ClearPendingIdleReward();
        const double before = credits;
        StayAway(hours * 3600);
        Until([&] { return State() == Level && world.SceneName() == "main"; });
        EXPECT_GE(progress.LastIdleReward, platform.clock.UtcNow() - engine::TimeSpan::FromSeconds(16));
        return credits - before;
    };
    earnedIn(8);  // to where a boss stops the ship
    const double day = earnedIn(8);
    EXPECT_GT(day, 0);
    EXPECT_NEAR(earnedIn(100), day, day * 0.01) << "no more than eight hours are paid";

    const double before = credits;
    StayAway(10);
    EXPECT_EQ(credits, before);
}

TEST_F(Pause, WhileAnIdleRewardWaitsItsTimeGoesOn) {
    context.SetPendingIdleReward();
    const engine::DateTime last = Statistics().progress.LastIdleReward;
    StayAway(60);
    EXPECT_EQ(Statistics().progress.LastIdleReward, last);
    context.ClearPendingIdleReward();
    StayAway(60);
    EXPECT_GT(Statistics().progress.LastIdleReward, last);
}

TEST_F(Pause, WhereAPauseIsRefusedOnlyTheSessionEnds) {
    GoTo(Shop);
    steps.clear();
    const uint64_t version = database.LatestLiveTransaction();
    application.SetPaused(true);
    platform.clock.Advance(engine::TimeSpan::FromMinutes(60));
    application.SetPaused(false);
    EXPECT_EQ(State(), Shop);
    EXPECT_TRUE(log.Has("Not allowed transition from Shop -> Suspended"));
    EXPECT_TRUE(log.Has("Not allowed transition from Shop -> Resume"));
    EXPECT_EQ(HowOften("TrackingManager::session_end"), 1);
    EXPECT_EQ(HowOften("TrackingManager::session_start"), 0);
    EXPECT_EQ(database.LatestLiveTransaction(), version);
}

TEST_F(Pause, TheBackKeyAsksBeforeTheGameEnds) {
    const auto handler = engine::Callback<>::Do([] {});
    BackKey::RegisterCallback(handler);
    Press(&engine::Input::PressBack);
    EXPECT_FALSE(world.FindObject("ExitGameScreen")) << "somebody else took it";
    BackKey::UnregisterCallback(handler);

    Press(&engine::Input::PressBack);
    EXPECT_EQ(TimeManager::Instance().TimeFactor(), 0);
    Press(&engine::Input::PressBack);
    EXPECT_EQ(TimeManager::Instance().TimeFactor(), 1);
    Press(&engine::Input::PressBack);
    context.ClearPendingIdleReward();
    Click("YesButton");
    EXPECT_TRUE(application.IsQuitting());
    EXPECT_EQ(Statistics().progress.LastIdleReward,
              platform.clock.UtcNow() - engine::TimeSpan::FromSeconds(1 / 64.0));
}

TEST_F(Pause, AClosedGameEarnsFromWhenItWasMinimised) {
    context.ClearPendingIdleReward();
    application.SetPaused(true);
    const engine::DateTime left = Statistics().progress.LastIdleReward;
    const uint64_t version = database.LatestLiveTransaction();
    platform.clock.Advance(engine::TimeSpan::FromMinutes(90));
    application.RequestClose();
    EXPECT_TRUE(application.IsQuitting());
    EXPECT_EQ(Statistics().progress.LastIdleReward, left);
    EXPECT_EQ(database.LatestLiveTransaction(), version);
}

TEST_F(Pause, WithoutALayerForTheQuestionTheGameGoesOn) {
    world.FindObject("UiFxOverlay")->Destroy();
    Frames();
    Press(&engine::Input::PressBack);
    EXPECT_EQ(TimeManager::Instance().TimeFactor(), 1);
}

TEST_F(Pause, PlayedTimeIsMarked) {
    auto& progress = Statistics().progress;
    struct Case {
        int mark, played, expected;
    };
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
        EXPECT_EQ(PlayTimeMark(), test.expected) << "one mark a frame";
    }
}

}  // namespace
}  // namespace velmora
