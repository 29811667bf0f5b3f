#include "abilities/RealFight.h"
#include "core/config/ship/PlayerShipAbilityConfig.h"
#include "engine/audio/AudioSource.h"
#include "support/Hits.h"

namespace velmora {
namespace {

struct AllAbilitiesTest : RealFight {
    /// Runs until the ability ends, for half a minute at most. The ship is hit in every frame.
    AbilityState RunUntilItEnds(const PlayerShipAbilityConfig& ability) {
        for (int frame = 0; frame < 30 * 30; ++frame) {
            RunFrames(1);
            if (ship->IsAlive()) Hit(ship->Destructible(), 5);
            if (abilities.GetState(&ability) != AbilityState::Active) break;
        }
        return abilities.GetState(&ability);
    }
    static void ExpectNoWarning(const engine::LogRecorder& log) {
        for (const auto& line : log.Lines())
            EXPECT_NE(line.level, engine::LogLevel::Warning) << line.text << " " << line.about;
    }
};

TEST_F(AllAbilitiesTest, EachRunsFromItsSlotToItsCooldown) {
    engine::LogRecorder log;
    ASSERT_FALSE(configs.AllAbilities().empty());
    for (const PlayerShipAbilityConfig* ability : configs.AllAbilities()) {
        SCOPED_TRACE(ability->Id);
        const double before = Damage();
        abilities.UseAbility(*ability);
        EXPECT_EQ(RunUntilItEnds(*ability), AbilityState::Cooldown);
        const bool isWeapon = ability->Id.starts_with("Bomb") || ability->Id.starts_with("Laser") ||
                              ability->Id.starts_with("Projectile");
        EXPECT_EQ(Damage() > before, isWeapon || ability->Id == "Shield_EMP_Shield");
        abilities.ResetAbilities();
        RunFrames(30);  // until the last shots are gone
    }
    ExpectNoWarning(log);
}

TEST_F(AllAbilitiesTest, TheStrongestBombIsHeardWhenItGoesOff) {
    abilities.UseAbility(*configs.GetAbilityConfigById("Bomb_Apocalypse_Canon"));
    const auto* shot = world.FindObject("Sight/Shot")->Get<engine::AudioSource>();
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
        RunFrames(20);
        abilities.ResetAbilities();
        EXPECT_EQ(abilities.GetState(ability), AbilityState::Available);
        RunFrames(15);
        EXPECT_FLOAT_EQ(TimeManager::Instance().NonPlayerTimeFactor(), 1);
        abilities.UseAbility(*ability);
        EXPECT_EQ(RunUntilItEnds(*ability), AbilityState::Cooldown);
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
        ship->Destructible().SetDamage(2e12);
        while (ship->IsAlive()) Hit(ship->Destructible(), 1e12);
        EXPECT_FALSE(dying.IsActive());
        abilities.ResetAbilities();
        PlayerShipHelper::DestroyPlayerShip(*ship);
        RunFrames(30);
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
        EXPECT_EQ(abilities.GetState(ability), AbilityState::Available);
        abilities.UseAbility(*ability);
        EXPECT_EQ(RunUntilItEnds(*ability), AbilityState::Cooldown);
        abilities.ResetAbilities();
    }
    ExpectNoWarning(log);
}

}  // namespace
}  // namespace velmora
