/*
 * Sends the player away by pausing the application, moving the clock and resuming, then checks the
 * report of what was earned meanwhile. StayAway and Warp both end with the report on the screen,
 * the back key takes its earnings, and BackToTheFight waits until the level runs again, which the
 * next absence in a loop needs. Amounts are compared with the live database and with
 * OfflineEarnings, which has to be asked before the earnings are taken.
 */
#include "boot/StartedGame.h"
#include "core/BackKey.h"
#include "core/scene/InterSceneContext.h"
#include "core/texts/GameUtil.h"
#include "engine/ui/Text.h"
#include "gamedb/TransactionDB.h"
#include "gamedb/TransactionV1.h"
#include "gamedb/model/Inventory.h"
#include "gamedb/model/ShipData.h"
#include "rewards/EndedByTest.h"
#include "rules/OfflineEarnings.h"
#include "screens/rewards/IdleRewardScreen.h"
#include "ui/PremiumRewardConfig.h"

namespace velmora {
namespace {

using enum LifecycleState;
namespace SceneKeys = util::SceneKeys;

struct IdleReward : StartedGame {
    IdleReward() {
        ConsentAndPlay();
        RewardedAdsManager::Instance().RegisterAdLibrary(&ad);
        Statistics().progress.SetSector(20);
        for (int type = 0; type < 4; ++type)
            Ship().upgrades.SetLevel(static_cast<ShipPropertyType>(type), 60);
        // Clears what starting the game may have left pending, so each test begins without
        // earnings to collect.
        context.ClearPendingIdleReward();
    }
    void StayAway(double hours) {
        application.SetPaused(true);
        platform.clock.Advance(engine::TimeSpan::FromHours(hours));
        application.SetPaused(false);
        Until([&] { return world.FindObject("Report/Take") != nullptr; });
        Frames(2);
    }
    // The item must be stored before the state changes, because this entry tells the time warp
    // which item it uses.
    void Warp(ConsumableItemType item) {
        scenes.Set(SceneKeys::UseTimewarp, item);
        Life().switchState(TimeWarp);
        Until([&] { return world.FindObject("Report/Take") != nullptr; });
        Frames(2);
    }
    void BackToTheFight() {
        Until([&] { return State() == Level && world.SceneName() == "main"; });
    }
    std::string Text(const char* path) { return world.FindObject(path)->Get<engine::Text>()->GetText(); }
    double Credits() const { return database.Inventory().Currencies.Credits; }
    static std::string Number(double value) { return util::GameUtil::DoubleToFormatedString(value); }
    int Items(ConsumableItemType item) const { return database.Inventory().Consumables.GetItemCount(item); }
    void Give(ConsumableItemType item, int count) { Inventory().Consumables.SetItemCount(item, count); }

    util::InterSceneContext& scenes = util::InterSceneContext::Instance();
    EndedByTest ad;
};

TEST_F(IdleReward, WhatIsShownIsBookedOnce) {
    const double before = Credits();
    StayAway(30);
    EXPECT_EQ(Text("Report/Credits/Amount"), "0");
    Frames(150);
    const std::string shown = Text("Report/Credits/Amount");
    EXPECT_NE(shown, "0");
    EXPECT_TRUE(Text("Report/Away").find("1d 6h 0m") != std::string::npos) << Text("Report/Away");
    EXPECT_EQ(Credits(), before) << "nothing is booked before the player takes it";
    // Only the first press may book. The shown text is the reference, so the booked amount is
    // compared in the same rounded form.
    for (int i = 0; i < 3; ++i) BackKey::Press();
    EXPECT_EQ(Number(Credits() - before), shown);
    EXPECT_FALSE(world.FindObject("Watch/Offer")->Get<engine::Button>()->IsInteractable())
        << "once the earnings are taken, the advertisement isn't offered any more";
    const double after = Credits();
    world.FindObject("Report/Take")->Get<engine::Button>()->Click();
    EXPECT_EQ(Credits(), after);
    BackToTheFight();
}

TEST_F(IdleReward, AnAdvertisementTriplesTheCredits) {
    for (const bool watched : {true, false}) {
        StayAway(9);
        Frames(150);
        const double before = Credits();
        const double plain = OfflineEarnings().Credits();
        Click("Watch/Offer");
        ad.End(watched);
        Frames(80);
        EXPECT_EQ(Text("Report/Credits/Amount"), Number(watched ? 3 * plain : plain));
        BackKey::Press();
        // The tolerance is a thousandth of the plain earnings: with 1000 credits the result may be
        // off by 1, tripled or not.
        EXPECT_NEAR(Credits() - before, watched ? 3 * plain : plain, plain * 0.001);
        BackToTheFight();
        Frames(5);
    }
}

/// Two fingers tap both buttons in one frame.
TEST_F(IdleReward, AnAdvertisementThatEndsAfterTheCreditsWereTakenTriplesNothing) {
    StayAway(9);
    const double before = Credits(), plain = OfflineEarnings().Credits();
    Click("Watch/Offer");
    // Pressed directly while the advertisement runs. The plain amount is booked at once, and the
    // late ad.End(true) must add nothing to it.
    world.FindObject("Report/Take")->Get<engine::Button>()->Click();
    EXPECT_NEAR(Credits() - before, plain, plain * 0.001);
    const double taken = Credits();
    ad.End(true);
    BackToTheFight();
    EXPECT_EQ(Credits(), taken);
}

/// The advertisement stays above the game, as on phones, and ends before the next report opens or afterwards.
TEST_F(IdleReward, WhoIsAwayAgainDuringAnAdvertisementIsPaidForBoth) {
    // With 0 frames the advertisement ends before the new report opens, with 100 afterwards.
    // Either way it belongs to the old report and must book nothing.
    for (const int framesLater : {0, 100}) {
        StayAway(3);
        const double before = Credits(), plain = OfflineEarnings().Credits();
        Click("Watch/Offer");
        application.SetPaused(true);
        platform.clock.Advance(engine::TimeSpan::FromHours(1));
        application.SetPaused(false);
        Frames(framesLater);
        ad.End(true);
        EXPECT_EQ(Credits(), before);
        // The old report with its 3 hours may still be found at first, so the wait is for the text
        // of 3 + 1 = 4 hours.
        Until([&] {
            return world.FindObject("Report/Away") && Text("Report/Away").find(" 4h 0m") != std::string::npos;
        });
        const double both = OfflineEarnings().Credits();
        EXPECT_GT(both, plain);
        BackKey::Press();
        // The whole 4 hours are paid once and not tripled, because the advertisement was watched
        // for the earlier report.
        EXPECT_NEAR(Credits() - before, both, both * 0.001);
        BackToTheFight();
        Frames(5);
    }
}

/// The old report runs one frame more after the return.
TEST_F(IdleReward, WhoLeavesAgainFromTheReportIsPaidForThatNightToo) {
    for (const bool isTimeWarp : {false, true}) {
        for (const bool isTaken : {true, false}) {
            SCOPED_TRACE(std::string(isTimeWarp ? "time warp" : "night") + (isTaken ? ", taken" : ""));
            Give(ConsumableItemType::TimeWarp_4h, 1);
            isTimeWarp ? Warp(ConsumableItemType::TimeWarp_4h) : StayAway(9);
            const auto* report = world.Find<ui::IdleRewardScreen>()->Get<engine::Animation>();
            if (isTaken) {
                BackKey::Press();
                // The player leaves just when the report's animation has ended, so the absence
                // falls into the change back to the fight.
                Until([&] { return !report->IsPlaying(); });
            }
            application.SetPaused(true);
            platform.clock.Advance(engine::TimeSpan::FromHours(8));
            application.SetPaused(false);
            // This press can still reach the old report. before is read after it, so the gain
            // checked below must come from the new one.
            BackKey::Press();
            const double before = Credits();
            Frames(5);
            Until([&] { return world.FindObject("Report/Take") != nullptr; });
            Frames(2);
            // Only a lower bound: the 8 hours are 28,800 seconds, and the limit is 28,440.
            EXPECT_GT(OfflineEarnings().SecondsAway(), 7.9 * 3600);
            BackKey::Press();
            EXPECT_GT(Credits(), before);
            BackToTheFight();
            Frames(5);
        }
    }
}

TEST_F(IdleReward, ATimeWarpWhoseReportIsLeftDuringAnAdvertisementIsNotUsed) {
    Give(ConsumableItemType::TimeWarp_4h, 1);
    Warp(ConsumableItemType::TimeWarp_4h);
    Click("Watch/Offer");
    StayAway(1);
    Frames(10);  // into the next report
    BackKey::Press();
    BackToTheFight();
    const int sector = Statistics().progress.CurrentSector();
    const double before = Credits();
    // The warp's advertisement ends long after its report was replaced, so it brings neither
    // sectors nor credits, and the item is still owned.
    ad.End(true);
    EXPECT_EQ(Statistics().progress.CurrentSector(), sector);
    EXPECT_EQ(Credits(), before);
    EXPECT_EQ(Items(ConsumableItemType::TimeWarp_4h), 1);
}

TEST_F(IdleReward, ATimeWarpPaysItsHoursAndIsUsedUp) {
    for (const auto& [item, hours] : {std::pair(ConsumableItemType::TimeWarp_4h, " 4h 0m"),
                                      {ConsumableItemType::TimeWarp_12h, " 12h 0m"}}) {
        Give(item, 1);
        Warp(item);
        Frames(150);
        EXPECT_TRUE(Text("Report/Away").find(hours) != std::string::npos) << Text("Report/Away");
        const double before = Credits();
        // The recorder has to exist before the press, since the line is logged while the warp is
        // booked.
        const engine::LogRecorder log;
        BackKey::Press();
        EXPECT_TRUE(log.Has("####set timewarp"));
        EXPECT_GT(Credits(), before);
        EXPECT_EQ(Items(item), 0);
        EXPECT_FALSE(scenes.Has(SceneKeys::UseTimewarp));
        BackToTheFight();
        Frames(5);
    }
}

TEST_F(IdleReward, ATimeWarpThatNeverBeganDoesntReplaceTheTimeAway) {
    Give(ConsumableItemType::TimeWarp_12h, 1);
    scenes.Set(SceneKeys::UseTimewarp, ConsumableItemType::TimeWarp_12h);
    StayAway(2);
    Frames(150);
    // The leading space matters: without it, the 12 hours of the unused warp would match as well.
    EXPECT_TRUE(Text("Report/Away").find(" 2h 0m") != std::string::npos) << Text("Report/Away");
    BackKey::Press();
    EXPECT_EQ(Items(ConsumableItemType::TimeWarp_12h), 1);
    BackToTheFight();
}

/// Time synchronisation can set the clock back soon after the machine has woken.
TEST_F(IdleReward, AClockThatIsSetBackBehindTheReportTakesNothingAway) {
    struct Case {
        double secondsBack;
        bool watchesAd;
    };
    // 72,000 seconds are 20 hours, more than the 6 hours away, so the clock then stands before the
    // absence began. With 20 seconds it stays within the absence.
    for (const auto [secondsBack, watchesAd] :
         {Case{20, false}, {20, true}, {72'000, false}, {72'000, true}}) {
        SCOPED_TRACE(std::to_string(secondsBack) + (watchesAd ? " with an advertisement" : ""));
        StayAway(6);
        Frames(150);
        const std::string shown = Text("Report/Credits/Amount");
        const double before = Credits();
        // Copied before anything is booked; the records written from here on are replayed on it
        // below.
        transaction::TransactionDB stored = database.CopyOfLive();
        platform.clock.Advance(engine::TimeSpan::FromSeconds(-secondsBack));
        if (watchesAd) {
            Click("Watch/Offer");
            ad.End(true);
        }
        BackKey::Press();
        EXPECT_EQ(Number((Credits() - before) / (watchesAd ? 3 : 1)), shown);

        // The backend must come to the same result from the uploaded records.
        const uint64_t version = stored.LatestTransaction();
        for (const auto& record : transaction::TransactionManager::Instance().GetTransactions(version, 100)) {
            // Each record is read back from its own JSON before it is applied, as it would be
            // after an upload.
            ASSERT_TRUE(record->fromJson(record->ToJson()));
            ASSERT_TRUE(stored.applyTransaction(*record, true));
        }
        EXPECT_DOUBLE_EQ(stored.Inventory.Currencies.Credits, Credits());
        EXPECT_NEAR(
            (stored.Statistics.progress.LastIdleReward - Statistics().progress.LastIdleReward).Seconds(), 0,
            0.001);

        // With the clock forward again, the last reward must carry the time of the report. Had the
        // set-back clock been stored, 20 seconds or 20 hours would seem unpaid, both above the
        // limit of 5 seconds.
        platform.clock.Advance(engine::TimeSpan::FromSeconds(secondsBack));
        EXPECT_LT(OfflineEarnings().SecondsAway(), 5) << "none of that night is paid again";
        BackToTheFight();
        Frames(5);
    }
}

TEST_F(IdleReward, WhatAFullDiskRefusesWaitsToBeTaken) {
    Statistics().progress.SetHighestSector(400);  // so that the ship beats its bosses again
    StayAway(9);
    const double before = Credits(), plain = OfflineEarnings().Credits();
    files.LimitRoom(0);
    // Without room on the disk this press must change nothing: credits, pending earnings and state
    // stay as they were. The press after EndLimit then books the same amount.
    BackKey::Press();
    Frames(200);
    EXPECT_EQ(Credits(), before);
    EXPECT_FALSE(scenes.Has(SceneKeys::IdleRewardFxConfig)) << "no loot is shown that wasn't booked";
    EXPECT_TRUE(context.PendingIdleReward()) << "the earnings stay pending until they are booked";
    // Qualified, because inside the fixture the bare name IdleReward means the class.
    ASSERT_EQ(State(), LifecycleState::IdleReward);

    files.EndLimit();
    BackKey::Press();
    EXPECT_NEAR(Credits() - before, plain, plain * 0.001);
    EXPECT_TRUE(scenes.Has(SceneKeys::IdleRewardFxConfig));
    BackToTheFight();
}

TEST_F(IdleReward, WhatWasFoundInTwoNightsIsShownTogether) {
    Statistics().progress.SetHighestSector(400);
    using enum RewardAnimOrder;
    // Adds up the cards of one kind that wait to be shown; without cards the sum is 0.
    const auto shown = [&](RewardAnimOrder kind) {
        const auto cards = scenes.Get<std::shared_ptr<PremiumRewardConfig>>(SceneKeys::IdleRewardFxConfig);
        double amount = 0;
        for (int i = 0; cards && cards->GetEntry(kind, i); ++i) amount += cards->GetEntry(kind, i)->Amount;
        return amount;
    };
    auto& scrapProbability =
        const_cast<float&>(GlobalConfig::Instance().ShipFragments.OfflineScrapProbability);
    // The probabilities 0 and 1 tell the nights apart: parts come from the first, scrap only from
    // the second. Unchanged parts beside new scrap show that the first night's cards were kept and
    // not added twice.
    scrapProbability = 0;
    StayAway(9);
    BackKey::Press();
    const double parts = shown(ShipPart);
    EXPECT_GT(parts, 0);
    scrapProbability = 1;
    Statistics().progress.SetSector(20);  // to the same bosses again
    application.SetPaused(true);          // before the fight can show them
    platform.clock.Advance(engine::TimeSpan::FromHours(9));
    application.SetPaused(false);
    Frames(5);
    StayAway(0);
    BackKey::Press();
    EXPECT_EQ(shown(ShipPart), parts);
    EXPECT_GT(shown(Scrap), 0);
    EXPECT_EQ(shown(Scrap), Items(ConsumableItemType::Scrap));
    BackToTheFight();
}

/// The last earnings were taken while the clock was ahead: nothing can be booked, and nothing is lost.
TEST_F(IdleReward, AnEmptyReportHoldsNobody) {
    // The last reward lies 5 hours in the future, so the time away is negative. The report must
    // still open and give way to the back key.
    Statistics().progress.LastIdleReward = platform.clock.UtcNow() + engine::TimeSpan::FromHours(5);
    Warp(ConsumableItemType::None);
    BackKey::Press();
    BackToTheFight();
}

}  // namespace
}  // namespace velmora
