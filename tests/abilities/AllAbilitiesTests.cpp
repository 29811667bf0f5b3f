/*
 * Uses the configured abilities in a fight and checks that they end, do damage, get counted and
 * can be used again. Four tests go through the whole list, and the other three pick theirs by id.
 * The loops keep one world for all abilities, so each round has to leave the abilities reset and a
 * ship in flight for the next. Three of the loops also record the log and fail if it holds a
 * warning.
 */
#include "abilities/RealFight.h"
#include "core/config/ship/PlayerShipAbilityConfig.h"
#include "engine/audio/AudioSource.h"
#include "gamedb/model/Statistics.h"
#include "support/Hits.h"

namespace velmora {
namespace {

struct AllAbilitiesTest : RealFight {
    /// Uses the ability and runs until it ends, for half a minute at most. The ship is hit in every frame.
    /// Returns how many frames it took.
    int UseToItsEnd(const PlayerShipAbilityConfig& ability) {
        abilities.UseAbility(ability);
        int frames = 0;
        // At 30 frames a second, 900 frames are half a minute. An ability that is still active by
        // then fails the check for the cooldown below.
        for (; frames < 30 * 30 && abilities.GetState(&ability) == AbilityState::Active; ++frames) {
            RunFrames(1);
            if (ship->IsAlive()) Hit(ship->Destructible(), 5);
        }
        EXPECT_EQ(abilities.GetState(&ability), AbilityState::Cooldown);
        return frames;
    }
    static void ExpectNoWarning(const engine::LogRecorder& log) {
        for (const auto& line : log.Lines())
            EXPECT_NE(line.level, engine::LogLevel::Warning) << line.text << " " << line.about;
    }
};

TEST_F(AllAbilitiesTest, EachRunsToItsCooldownAsOftenAsItIsUsed) {
    engine::LogRecorder log;
    ASSERT_FALSE(configs.AllAbilities().empty());
    for (const PlayerShipAbilityConfig* ability : configs.AllAbilities()) {
        const bool isWeapon = ability->Id.starts_with("Bomb") || ability->Id.starts_with("Laser") ||
                              ability->Id.starts_with("Projectile");
        int least = 0;
        for (int use = 1; use <= 2; ++use) {
            SCOPED_TRACE(ability->Id + " " + std::to_string(use));
            const double before = Damage();
            const int frames = UseToItsEnd(*ability);
            EXPECT_GE(frames, least) << "the second use is much shorter than the first";
            // If the first use took 200 frames, the second must take at least 100. The first is
            // compared with 0 and always passes.
            least = frames / 2;
            // The comparison works both ways: weapons and this one shield must do damage, and
            // every other ability must do none.
            EXPECT_EQ(Damage() > before, isWeapon || ability->Id == "Shield_EMP_Shield");
            // Resetting the abilities doesn't clear this count, so it is 1 after the first use and
            // 2 after the second.
            EXPECT_EQ(database.Statistics().techsUsed.GetUsedTechCount(ability->Id), use);
            // Ends the cooldown, so that the next use can begin.
            abilities.ResetAbilities();
            RunFrames(30);  // until the last shots are gone
        }
    }
    ExpectNoWarning(log);
}

TEST_F(AllAbilitiesTest, LaserDronesTurnFromOneEnemyToTheNext) {
    const Destructible& next = AddDrone(18);
    // While this enemy can't be targeted, it must stay unharmed, which the first half of the test
    // checks.
    next.Get<Enemy>()->SetPlayerTargetable(false);
    abilities.UseAbility(*configs.GetAbilityConfigById("Laser_Drones"));
    RunFrames(90);
    EXPECT_GT(Damage(), 0);
    EXPECT_EQ(next.ReceivedDamage(), 0);
    // With the earlier targets released and this enemy allowed, damage to it shows that the drones
    // have turned.
    for (const auto& target : targets) PooledObjectManager::Instance().ReleaseObject(target->Owner());
    next.Get<Enemy>()->SetPlayerTargetable(true);
    RunFrames(90);
    EXPECT_GT(next.ReceivedDamage(), 0);
}

TEST_F(AllAbilitiesTest, RebootMakesTheOthersReadyAgain) {
    const PlayerShipAbilityConfig* bomb = configs.GetAbilityConfigById("Bomb_Bomb");
    // The bomb has to be on cooldown first, which UseToItsEnd checks. Otherwise it would be
    // available without the reboot.
    UseToItsEnd(*bomb);
    abilities.UseAbility(*configs.GetAbilityConfigById("Passive_Reset_Cooldown"));
    EXPECT_EQ(abilities.GetState(bomb), AbilityState::Available);
}

TEST_F(AllAbilitiesTest, TheStrongestBombIsHeardWhenItGoesOff) {
    abilities.UseAbility(*configs.GetAbilityConfigById("Bomb_Apocalypse_Canon"));
    const auto* shot = world.FindObject("Sight/Shot")->Get<engine::AudioSource>();
    // The sound must start after frame 66 and be playing at frame 74, which is 2.2 and about 2.5
    // seconds after the use.
    RunFrames(66);
    EXPECT_FALSE(shot->IsPlaying()) << "the shot isn't heard while the cannon takes aim";
    RunFrames(8);
    EXPECT_TRUE(shot->IsPlaying());
}

TEST_F(AllAbilitiesTest, EachWorksAgainAfterABossHasCutItShort) {
    engine::LogRecorder log;
    ASSERT_FALSE(configs.AllAbilities().empty());
    for (const PlayerShipAbilityConfig* ability : configs.AllAbilities()) {
        SCOPED_TRACE(ability->Id);
        abilities.UseAbility(*ability);
        // Two thirds of a second, so that the reset interrupts abilities that last longer than
        // that.
        RunFrames(20);
        abilities.ResetAbilities();
        EXPECT_EQ(abilities.GetState(ability), AbilityState::Available);
        RunFrames(15);
        // If the ability changed the pace of everything but the player, that must be over 15
        // frames after the reset.
        EXPECT_FLOAT_EQ(TimeManager::Instance().NonPlayerTimeFactor(), 1);
        UseToItsEnd(*ability);
        abilities.ResetAbilities();
    }
    ExpectNoWarning(log);
}

TEST_F(AllAbilitiesTest, NoneOutlivesTheShipThatCarriesIt) {
    ASSERT_FALSE(configs.AllAbilities().empty());
    for (const PlayerShipAbilityConfig* ability : configs.AllAbilities()) {
        SCOPED_TRACE(ability->Id);
        abilities.UseAbility(*ability);
        RunFrames(10);
        engine::Object& dying = ship->Owner();
        // The hits below go on until the ship is dead, however many the active ability makes
        // necessary.
        ship->Destructible().SetDamage(2e12);
        while (ship->IsAlive()) Hit(ship->Destructible(), 1e12);
        EXPECT_FALSE(dying.IsActive());
        abilities.ResetAbilities();
        PlayerShipHelper::DestroyPlayerShip(*ship);
        RunFrames(30);
        // Taken only after 30 frames, so that shots still under way when the ship was destroyed
        // don't count.
        const double before = Damage();
        Launch();
        RunFrames(30);
        EXPECT_EQ(Damage(), before) << "an ability of the destroyed ship does no more damage";
        EXPECT_EQ(abilities.GetState(ability), AbilityState::Available);
        EXPECT_FLOAT_EQ(TimeManager::Instance().NonPlayerTimeFactor(), 1);
    }
}

TEST_F(AllAbilitiesTest, EachWorksAgainAfterATapThatFoundNoShip) {
    engine::LogRecorder log;
    ASSERT_FALSE(configs.AllAbilities().empty());
    for (const PlayerShipAbilityConfig* ability : configs.AllAbilities()) {
        SCOPED_TRACE(ability->Id);
        abilities.UseAbility(*ability);
        RunFrames(10);
        abilities.ResetAbilities();  // its object returns to the pool
        PlayerShipHelper::DestroyPlayerShip(*ship);
        abilities.UseAbility(*ability);
        RunFrames(2);
        abilities.ResetAbilities();
        Launch();  // resets the abilities again
        // The use without a ship must leave nothing behind: the ability is available after the
        // launch and then runs to its cooldown as usual.
        EXPECT_EQ(abilities.GetState(ability), AbilityState::Available);
        UseToItsEnd(*ability);
        abilities.ResetAbilities();
    }
    ExpectNoWarning(log);
}

}  // namespace
}  // namespace velmora
