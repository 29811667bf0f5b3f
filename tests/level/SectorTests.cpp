/*
 * Steps a started game frame by frame and checks what the level does in waves, boss fights, ship
 * losses, hyper drives, bounty rushes and dimension jumps. The fixture plays on, firing missiles,
 * until a condition holds or a time limit in simulated seconds runs out, and its helpers build on
 * that one loop. Tests often write progress and stock straight into the save data, then let the
 * level run into the state they need. The order counts: a sector has to be set before the wave
 * that should use it, and invincibility has to end before hits can tell.
 */
#include "actions/FightItemTransactions.h"
#include "boot/StartedGame.h"
#include "combat/enemies/BossContext.h"
#include "combat/enemies/EnemyManager.h"
#include "combat/enemies/ShaderManager.h"
#include "combat/ship/MissileLauncher.h"
#include "combat/ship/PlayerShip.h"
#include "combat/ship/PlayerShipHelper.h"
#include "core/config/ship/ShipPartConfig.h"
#include "core/events/EventBus.h"
#include "core/events/GameEvents.h"
#include "core/lifecycle/ClearScene.h"
#include "core/time/TimeManager.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/Visible.h"
#include "engine/ui/AlphaGroup.h"
#include "engine/ui/ScreenReader.h"
#include "gamedb/model/Inventory.h"
#include "gamedb/model/ShipData.h"
#include "level/DPSCounter.h"
#include "level/HyperDriveContext.h"
#include "level/LevelContext.h"
#include "rules/BoostHelper.h"
#include "rules/BoostManager.h"
#include "rules/FightBookings.h"
#include "rules/GameProgressManager.h"
#include "rules/SectorBalancing.h"
#include "rules/ShipManager.h"
#include "rules/ShipPartManager.h"
#include "rules/TutorialManager.h"
#include "rules/WalletManager.h"
#include "screens/rewards/PurchaseSucceededFX.h"
#include "support/Hits.h"
#include "support/Lessons.h"

namespace velmora {
namespace {

TEST(DPSCounter, LooksBackOverFiveSeconds) {
    util::DPSCounter counter(10);
    EXPECT_FALSE(counter.IsDamgeAllowed(1)) << "no damage is allowed before any time has passed";
    counter.IncrementTime(1);
    EXPECT_TRUE(counter.IsDamgeAllowed(9));
    // The limit itself is refused: after one second at 10 per second the budget is 10, so 9 passes
    // and 10 doesn't.
    EXPECT_FALSE(counter.IsDamgeAllowed(10));
    counter.CommitDamage(30);
    counter.IncrementTime(2);
    counter.CommitDamage(10);
    // Three seconds allow 30, but 40 are already spent, so even 1 more is refused.
    EXPECT_FALSE(counter.IsDamgeAllowed(1));
    // At second 7 the window reaches back to second 2, so the 30 from second 1 drop out and the 10
    // from second 3 still count. The budget is 5 * 10 = 50, not 70, which leaves room for 39 but
    // not for 40.
    counter.IncrementTime(4);
    EXPECT_TRUE(counter.IsDamgeAllowed(39)) << "the 30 damage were done more than five seconds ago";
    EXPECT_FALSE(counter.IsDamgeAllowed(40));
}

/// The real game, played by somebody who does nothing but fire missiles.
struct Sectors : StartedGame {
    Sectors() {
        ConsentAndPlay();
        TutorialManager::Instance().SetTutorialKey("TAUGHT_UPGRADE", true);  // that lesson needs a purchase
    }

    // Dereferences the instance without a check. During a scene change there may be no level, so
    // code that runs across one has to test LevelContext::Instance() first, as ReachState does.
    static LevelContext& Level() { return *LevelContext::Instance(); }
    static const balancing::SectorBalancing& Balancing() { return balancing::SectorBalancing::Instance(); }
    static int Sector() { return GameProgressManager::Instance().CurrentSector(); }
    // Does nothing while the ship is missing or destroyed, so the loop can keep calling it between
    // two ships.
    static void FireMissile() {
        const PlayerShip* ship = PlayerShipHelper::PlayerShip();
        if (ship && ship->IsAlive()) ship->MissileLauncher()->Shoot();
    }
    // Counts 64 frames as one second. The condition is tested before each frame and once more
    // after the last, so a success in the final frame still counts. If it holds at the start, no
    // frame is played and no missile is fired.
    template <class Condition>
    bool PlayUntil(const Condition& isTrue, int seconds) {
        for (int frame = 0; frame < seconds * 64; ++frame) {
            if (isTrue()) return true;
            // The count starts anew with each call, so a call that has to wait fires at once and
            // then every 20 frames, about three times a second.
            if (frame % 20 == 0) FireMissile();
            Frames();
        }
        return isTrue();
    }
    // Returns at once if the level is already in that state. To see a state for the second time, a
    // test must first have left it.
    bool ReachState(LevelState state, int seconds = 60) {
        return PlayUntil([&] { return LevelContext::Instance() && Level().State() == state; }, seconds);
    }
    /// Up to the moment in which enemies can hit the ship.
    bool ReachWave() {
        // The state alone isn't enough, since a ship can still be invincible when the wave starts.
        // Tests that hit the ship without lifting its protection need this longer wait.
        return ReachState(LevelState::LevelEnemies) &&
               PlayUntil([] { return !Level().PlayerShip()->Destructible().IsInvincible(); }, 30);
    }
    /// Up to the frame in which the fight begins. Only the boss is left in his sector.
    void MeetBoss() {
        // A failed ASSERT leaves only the function it stands in, which must return void. That's
        // why this helper returns nothing and hands over its result in framesOfIntro.
        ASSERT_TRUE(ReachState(LevelState::LevelEnemies));
        while (!Balancing().HasBoss(Sector())) ASSERT_TRUE(FightBookings::CompleteSector());
        // Has to follow the loop, because the number of enemies belongs to the sector in which the
        // loop stops.
        Statistics().progress.KilledEnemiesInSector = GameProgressManager::Instance().EnemiesInSector();
        Level().SwitchToBossIntroState();
        const uint64_t start = world.FrameNumber();
        ASSERT_TRUE(ReachState(LevelState::BossFight, 20));
        framesOfIntro = static_cast<int>(world.FrameNumber() - start);
    }
    // Also strikes a boss, which is how the tests win their boss fights.
    static void DestroyEnemies() {
        for (Enemy* enemy : EnemyManager::Instance().GetAll()) Hit(enemy->Destructible(), 1e9);
    }
    // 1 means no boost; a bounty rush raises it to 2.
    static double HullBoost() {
        return BoostManager::Instance().GetTemporaryBoostMultiplicator(BoostQueryType::Hull);
    }
    // Length of the last boss intro that MeetBoss played. The dimension jump test uses it to stop
    // just before a later intro ends.
    int framesOfIntro = 0;
};

TEST_F(Sectors, EachClearedSectorPaysAndLeadsToTheNext) {
    ASSERT_TRUE(PlayUntil([] { return Sector() == 2; }, 120));
    EXPECT_GT(WalletManager::Instance().Credits(), 0);
    ASSERT_TRUE(ReachState(LevelState::LevelEnemies));
    // Both conditions must hold in the same frame: a kill in the current sector and a ship that
    // can be hit.
    EXPECT_TRUE(PlayUntil(
        [] {
            return GameProgressManager::Instance().KilledEnemiesInSector() > 0 &&
                   !Level().PlayerShip()->Destructible().IsInvincible();
        },
        60))
        << "the ship can be hit while enemies are there";
    ASSERT_TRUE(PlayUntil([] { return Sector() == 3; }, 180));
}

TEST_F(Sectors, ADestroyedShipIsReplacedAndFightsOn) {
    ASSERT_TRUE(PlayUntil([] { return GameProgressManager::Instance().KilledEnemiesInSector() > 0; }, 60));
    // Fetches the ship anew on each call, since the second death strikes the replacement.
    // Protection is lifted first, because waiting for LevelEnemies doesn't wait for invincibility
    // to end, and a protected ship would spoil the hit.
    const auto killShip = [] {
        Destructible& ship = Level().PlayerShip()->Destructible();
        ship.SetInvincible(false);
        Hit(ship, ship.MaxHealth());
    };
    for (int death = 0; death < 2; ++death) {
        killShip();
        // No frame is played after the hit, so the state has to change within the hit itself.
        EXPECT_EQ(Level().State(), LevelState::PlayerDied);
        Frames(2 * 64);
        EXPECT_TRUE(engine::ScreenReader::Shows("Ship lost")) << "the dark screen says what happened";
        ASSERT_TRUE(ReachState(LevelState::LevelEnemies));
        ASSERT_TRUE(PlayerShipHelper::PlayerShip() && PlayerShipHelper::PlayerShip()->IsAlive());
        EXPECT_EQ(PlayerShipHelper::PlayerShip()->Destructible().HealthPercentage(), 1);
    }
    ASSERT_TRUE(PlayUntil([] { return Sector() == 2; }, 120)) << "the new ship can clear the sector";
}

/// A beginner's ship, and enemies who are far too strong for it.
TEST_F(Sectors, WavesMayFireWhatTheirSectorAllowsWhateverTheHull) {
    TeachAllLessons();
    Statistics().progress.SetSector(30);
    ASSERT_TRUE(ReachWave());
    const double perSecond = Balancing().GetEnemyDPS(30);
    Frames(4);  // too early for any gun
    // Four frames earn a budget of 4/64 of a second. Checking 3/64 and 5/64 leaves one frame of
    // tolerance on both sides and shows that the budget starts with the wave, not with the time
    // spent getting there.
    EXPECT_TRUE(Level().IsDamageAllowedForGroup(perSecond * 3 / 64));
    EXPECT_FALSE(Level().IsDamageAllowedForGroup(perSecond * 5 / 64));
}

TEST_F(Sectors, ABossesRewardBeginsAtOnceAndLetsHimBeSeenBreakingApart) {
    MeetBoss();
    DestroyEnemies();
    ASSERT_TRUE(ReachState(LevelState::BossWon, 10));
    const auto* scenery = world.Find<ui::PurchaseSucceededFX>();
    ASSERT_TRUE(scenery);
    // After 96 frames, or 1.5 seconds, the scenery is still transparent although the state is
    // already BossWon. Another 64 frames later, at 2.5 seconds, it must be fully opaque.
    Frames(96);
    EXPECT_EQ(scenery->Get<engine::AlphaGroup>()->Alpha(), 0);
    Frames(64);
    EXPECT_EQ(scenery->Get<engine::AlphaGroup>()->Alpha(), 1);
}

TEST_F(Sectors, AVictoryThatCantBeBookedLeadsOnWithoutAReward) {
    // The second pass holds the reward back, so the level stays in BossWon until it is resumed.
    // Without the delay it goes straight to JumpSector. Both passes must end with the boss counted
    // as failed.
    for (const bool isDelayed : {false, true}) {
        MeetBoss();
        if (isDelayed) Level().DelayBossReward();
        // Must come before the boss dies, since his death sets off the booking that is meant to
        // fail.
        files.RefuseAt(0, 1000);
        DestroyEnemies();
        ASSERT_TRUE(ReachState(isDelayed ? LevelState::BossWon : LevelState::JumpSector, 10));
        // Files are accepted again before the reward resumes, yet the jump without a reward is
        // still expected: the failure is settled at the victory, and resuming doesn't turn it into
        // a success.
        files.RefuseAt(0, 0);
        if (isDelayed) Level().ResumeBossReward();
        EXPECT_EQ(Level().State(), LevelState::JumpSector);
        EXPECT_TRUE(Level().LastBossFailed());
        ASSERT_TRUE(ReachState(LevelState::LevelEnemies, 20));
    }
}

/// The boss of sector 20 never stops firing. He leaves scrap, since the player has all ship parts.
TEST_F(Sectors, AFleeingPlayerCallsTheBossBackAndBeatsHimAfterARepair) {
    TeachAllLessons();
    Statistics().progress.SetSector(20);
    for (const auto type : {ShipPartType::Cockpit, ShipPartType::Jet, ShipPartType::Wing})
        for (const ShipPartConfig* part : ShipPartManager::Instance().GetByType(type))
            Ship().fragments.Set(part->Id, part->Modifier.MaxFragments());
    Inventory().Consumables.SetItemCount(ConsumableItemType::RepairKit, 1);
    MeetBoss();
    Frames(64);
    // This reference is used to the end of the test, so it relies on the same ship surviving the
    // escape, the repair and the sector change. Only a ship that is lost gets replaced.
    Destructible& ship = Level().PlayerShip()->Destructible();
    Click("Sector/Escape");
    EXPECT_EQ(Level().State(), LevelState::BossEscaped);
    EXPECT_TRUE(ship.IsInvincible()) << "shots that still fly can't hurt a ship that has fled";
    ASSERT_TRUE(ReachWave()) << "a new wave comes after the player fled from the boss";
    EXPECT_TRUE(Level().LastBossFailed());

    // Needs the vulnerable ship that ReachWave waited for. It leaves a tenth of the hull, which
    // the check after the boss intro expects to find unchanged.
    Hit(ship, ship.MaxHealth() * 0.9);
    Click("Sector/FightBoss");
    EXPECT_TRUE(ship.IsInvincible()) << "shots that still fly can't hurt a ship that waits for the boss";
    ASSERT_TRUE(ReachState(LevelState::BossFight, 20));
    EXPECT_NEAR(ship.HealthPercentage(), 0.1, 0.01)
        << "calling the boss during a wave doesn't repair the ship";
    const auto* boss =
        BossContext::Instance().Bosses().front()->Owner().GetInChildren<engine::MeshRenderer>();
    EXPECT_EQ(boss->SharedMaterial()->Shader->Path(), ShaderManager::kEnemyShipShader)
        << "the boss has faded out, and is solid again";

    ASSERT_TRUE(ReachState(LevelState::BossLethalDamage, 20)) << "the boss destroys the damaged ship";
    Click("Answers/Repair");
    ASSERT_TRUE(ReachState(LevelState::BossFight, 5));
    // Waiting for health below 1 proves that the boss hits again. More than 0.8 right after that
    // shows that the repair restored far more than the tenth that was left before.
    EXPECT_TRUE(PlayUntil([&] { return ship.HealthPercentage() < 1; }, 10)) << "the fight goes on";
    EXPECT_GT(ship.HealthPercentage(), 0.8);
    EXPECT_FALSE(TimeManager::CutsceneActive()) << "no missile leaves the ship during a cutscene";

    // Read just before the boss dies, so that the difference holds his reward and not the pay of
    // earlier waves.
    const double credits = WalletManager::Instance().Credits();
    DestroyEnemies();
    ASSERT_TRUE(ReachState(LevelState::BossWon, 5));
    EXPECT_GT(
        WalletManager::Instance().Credits(),
        credits + GlobalConfig::Instance().SectorConfig.BossRewardFactor * Balancing().GetEnemyCredits(20));
    EXPECT_GT(Inventory().Consumables.GetItemCount(ConsumableItemType::Scrap), 0);
    // The boss was met twice, but the first meeting ended in flight and doesn't count as a kill.
    EXPECT_EQ(Statistics().kills.boss, 1U);
    EXPECT_TRUE(EventBus::Instance().GetLastEvent<eventbus::BossFightResultEvent>()->Won);

    ASSERT_TRUE(ReachWave());
    EXPECT_EQ(ship.HealthPercentage(), 1) << "the ship is repaired before the next wave";
    EXPECT_FALSE(Level().LastBossFailed());
    EXPECT_TRUE(engine::ScreenReader::Shows("Sector 21"));
    EXPECT_FALSE(engine::ScreenReader::FindControl("Sector/Escape"));
}

/// A beginner's ship in sector 31, which has no boss.
TEST_F(Sectors, AHyperDriveEndsAndTheNextWaveComes) {
    TeachAllLessons();
    Statistics().progress.SetSector(31);
    ASSERT_TRUE(ReachWave());
    // Taken before the drive starts, so the rate and the pay are free of its doubling and can be
    // multiplied by 2 below.
    const double enemiesPerSecond = ShipManager::Instance().CurrentDPS() / Balancing().GetEnemyHealth(31);
    const double creditsPerEnemy =
        BoostHelper::CalculateBoostedValue(Balancing().GetEnemyCredits(31), BoostQueryType::CreditsDropLevel);
    const double credits = WalletManager::Instance().Credits();
    const uint64_t killed = Statistics().kills.enemies;

    Inventory().Consumables.SetItemCount(ConsumableItemType::HyperDrive_30sec, 1);
    ASSERT_TRUE(BoostManager::UseHyperDrive(ConsumableItemType::HyperDrive_30sec));
    Frames();
    ASSERT_TRUE(HyperDriveContext::IsRunning());
    ASSERT_TRUE(PlayUntil([] { return !HyperDriveContext::IsRunning(); }, 40));
    // It doubles the damage, and what each enemy pays.
    const double kills = static_cast<double>(Statistics().kills.enemies - killed);
    // Thirty seconds at twice the normal rate, give or take one enemy. A ship that destroys 0.5
    // enemies per second would have to reach about 30 kills.
    EXPECT_NEAR(kills, 30 * 2 * enemiesPerSecond, 1);
    // Uses the kills that were really counted, so the tolerance of one enemy above doesn't blur
    // the check of the pay.
    EXPECT_NEAR(WalletManager::Instance().Credits() - credits, kills * 2 * creditsPerEnemy, 0.01);
    for (const auto query : {BoostQueryType::CreditsDropLevel, BoostQueryType::MachineGunDamage})
        EXPECT_EQ(BoostManager::Instance().GetTemporaryBoostMultiplicator(query), 1);
    EXPECT_TRUE(PlayUntil([] { return !EnemyManager::Instance().GetAll().empty(); }, 20));
}

TEST_F(Sectors, ABountyRushLeadsFromBossToBoss) {
    // A reference to the live count, so the later checks see each change without reading it again.
    const int32_t& bossesLeft = Ship().boosts.BountyRushCount;
    ASSERT_TRUE(ReachWave());
    Inventory().Consumables.SetItemCount(ConsumableItemType::BountyRush_x5, 1);
    ASSERT_TRUE(database.ApplyTransaction(
        transaction::UseBountyRushTransaction(ConsumableItemType::BountyRush_x5, 3)));
    ASSERT_TRUE(ReachState(LevelState::BossFight));
    EXPECT_EQ(HullBoost(), 2);

    DestroyEnemies();
    ASSERT_TRUE(ReachState(LevelState::BossWon, 5));
    EXPECT_EQ(bossesLeft, 2);
    ASSERT_TRUE(ReachState(LevelState::BossFight));
    uint64_t enemies = 1;  // the first boss
    // Adds the ordinary enemies of every sector up to and including the one where the second boss
    // now waits. He is still alive and isn't counted.
    for (int sector = 1; sector <= Sector(); ++sector) enemies += Balancing().GetEnemyCountForSector(sector);
    EXPECT_EQ(Statistics().kills.enemies, enemies) << "the enemies of all sectors on the way are paid";

    Click("Sector/Escape");
    // Fleeing forfeits the two bosses that were left, and the hull boost goes with them.
    EXPECT_EQ(bossesLeft, 0);
    EXPECT_EQ(HullBoost(), 1);
    EXPECT_TRUE(ReachWave()) << "the rush ends with the first boss who isn't beaten";
}

// ---- odd moments ----

TEST_F(Sectors, ABossWhoHasOnlyJustComeLetsThePlayerFlee) {
    MeetBoss();
    // Comes with no frame in between, unlike the escape in sector 20, which follows a second of
    // fighting.
    Click("Sector/Escape");
    EXPECT_TRUE(ReachWave()) << "a new wave comes after the player fled from the boss";
}

TEST_F(Sectors, AMenuOpenedInTheDarkDoesntKeepTheNextShipAway) {
    ASSERT_TRUE(PlayUntil([] { return GameProgressManager::Instance().KilledEnemiesInSector() > 0; }, 60));
    Hit(Level().PlayerShip()->Destructible(), 1e9);
    Frames(64);
    Press(&engine::Input::PressBack);
    EXPECT_FALSE(world.FindObject("ExitGameScreen")) << "no dialog opens while the screen is dark";
    // Brings the time since the ship's loss to 132 frames, a little over two seconds. The level is
    // still in PlayerDied when the settings open, and no step closes them before the next wave is
    // expected.
    Frames(64 + 4);
    Click("Top/Settings");
    ASSERT_EQ(Level().State(), LevelState::PlayerDied);
    EXPECT_TRUE(ReachState(LevelState::LevelEnemies, 10));
}

TEST_F(Sectors, AShopOpenedOnTheDarkScreenDoesntKeepTheLevelDark) {
    ASSERT_TRUE(ReachState(LevelState::LevelEnemies));
    const auto wasHere = engine::Ref<LevelContext>(&Level());
    util::ClearScene::LeadTo("main");
    // The old level must be gone and a new one present. Testing only for an instance would succeed
    // at once with the old level.
    Until([&] { return !wasHere && LevelContext::Instance(); });
    Life().switchState(LifecycleState::Shop);
    Frames(5 * 64);
    EXPECT_NE(Level().State(), LevelState::LevelEnemies);
    Life().switchState(LifecycleState::Level);
    EXPECT_TRUE(ReachState(LevelState::LevelEnemies, 10));
}

TEST_F(Sectors, ABossWaitsWhileThePlayerReadsWhatTheRepairWouldCost) {
    Level().SetAutoEscapeMode(true);
    // Without a kit the question offers to buy one, which opens the shop's offer over it.
    Inventory().Consumables.SetItemCount(ConsumableItemType::RepairKit, 0);
    MeetBoss();
    Hit(Level().PlayerShip()->Destructible(), 1e9);
    Click("Answers/Buy");
    Frames(20 * 64);
    EXPECT_EQ(Level().State(), LevelState::BossLethalDamage);
    Press(&engine::Input::PressBack);
    // Twenty seconds passed with the offer open, and eight more follow after it closes. The boss
    // is lost within the next two, so the countdown takes up to ten seconds and can't have run
    // while the offer was open.
    Frames(8 * 64);
    EXPECT_EQ(Level().State(), LevelState::BossLethalDamage)
        << "the countdown of the repair offer stopped while the shop's offer was open";
    EXPECT_TRUE(ReachState(LevelState::BossLost, 2));
}

TEST_F(Sectors, ARepairLeavesTheMenuOpenThatTheQuestionHasCovered) {
    Inventory().Consumables.SetItemCount(ConsumableItemType::RepairKit, 1);
    MeetBoss();
    Click("Top/Settings");
    Frames(2);
    Hit(Level().PlayerShip()->Destructible(), 1e9);
    ASSERT_EQ(Level().State(), LevelState::BossLethalDamage);
    Click("Answers/Repair");
    ASSERT_TRUE(ReachState(LevelState::BossFight, 5));
    Frames(64);
    // Time still stands still after the repair, because the settings opened before the hit are
    // still there. Going back closes them and lets time run again.
    EXPECT_EQ(TimeManager::Instance().TimeFactor(), 0);
    Press(&engine::Input::PressBack);
    Frames(64);
    EXPECT_EQ(TimeManager::Instance().TimeFactor(), 1);
}

TEST_F(Sectors, ADimensionJumpEndsWhateverTheLevelWasDoing) {
    TutorialManager::Instance().SetTutorialKey("TAUGHT_DIMENSION", true);
    // Performs one jump and waits until the old level is gone, so the caller's next wait finds the
    // new one. The jumps in this test add up: dimension 2 comes with one hyper drive in stock,
    // dimension 3 with two.
    const auto leap = [&](int dimension) {
        EXPECT_TRUE(Level().Ascent(1, 1));
        EXPECT_FALSE(Level().Ascent(1, 1)) << "a second dimension jump is refused while the first one runs";
        util::InterSceneContext::Instance().Clear(util::SceneKeys::AscensionFxConfig);  // it waits for a tap
        EXPECT_TRUE(PlayUntil([] { return !LevelContext::Instance(); }, 10));
        EXPECT_EQ(GameProgressManager::Instance().Dimension(), dimension);
        EXPECT_EQ(Sector(), 1);
        EXPECT_EQ(Inventory().Consumables.GetItemCount(ConsumableItemType::HyperDrive_120sec), dimension - 1);
    };
    MeetBoss();
    Click("Sector/Escape");
    ASSERT_TRUE(ReachState(LevelState::LevelEnemies));
    Level().SwitchToBossIntroState();
    // Stops ten frames before the intro would end, so that its end falls into the running jump.
    Frames(framesOfIntro - 10);
    leap(2);
    EXPECT_EQ(log.Count(engine::LogLevel::Error), 0)
        << "the old boss intro mustn't look for a boss in sector 1";

    ASSERT_TRUE(ReachWave());
    Hit(Level().PlayerShip()->Destructible(), 1e9);
    // Jumps from the other awkward moment, 138 frames after the ship was lost and before the next
    // one has come.
    Frames(2 * 64 + 10);
    ASSERT_EQ(Level().State(), LevelState::PlayerDied);
    leap(3);
}

TEST_F(Sectors, ABountyRushGoesOnFromAClearedSectorWithoutABoss) {
    ASSERT_TRUE(ReachState(LevelState::LevelEnemies));
    Ship().boosts.BountyRushCount = 3;
    // Marks the sector as cleared without booking its completion, so the reloaded level has to
    // move on by itself to a sector with a boss.
    Statistics().progress.KilledEnemiesInSector = GameProgressManager::Instance().EnemiesInSector();
    util::ClearScene::LeadTo("main");
    Frames(10);
    ASSERT_TRUE(ReachState(LevelState::BossFight));
    EXPECT_TRUE(Balancing().HasBoss(Sector()));
    // Reaching a boss costs nothing; the count falls only once he is beaten or the player flees.
    EXPECT_EQ(Ship().boosts.BountyRushCount, 3);
    EXPECT_EQ(HullBoost(), 2);
}

TEST_F(Sectors, TheTimeAwayIsPaidInAnyFrameOfASceneChange) {
    // Moves the clock only while the application is paused, so the game meets the whole absence at
    // once on its return, with no frames in between.
    const auto stayAway = [&](double seconds) {
        application.SetPaused(true);
        platform.clock.Advance(engine::TimeSpan::FromSeconds(seconds));
        application.SetPaused(false);
    };
    Statistics().progress.SetHighestSector(GlobalConfig::Instance().OfflineProgression.UnlockSector);
    // Each pass leaves the game a different number of frames after the scene change was requested,
    // from 0 to 5. The trace names that number if a check fails.
    for (int frames = 0; frames < 6; ++frames) {
        SCOPED_TRACE(frames);
        util::ClearScene::LeadTo("main");
        Frames(frames);
        stayAway(400);
        Until([&] { return world.FindObject("Report/Take") != nullptr; });
        // A second, shorter absence while the report is open. Taking the reward afterwards must
        // still be booked.
        stayAway(20);
        Click("Report/Take");
        ASSERT_TRUE(ReachState(LevelState::LevelEnemies));
        EXPECT_FALSE(log.Has("can't be booked"));
    }
}

}  // namespace
}  // namespace velmora
