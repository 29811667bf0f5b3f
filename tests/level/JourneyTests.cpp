#include "app/SensiblePlayer.h"
#include "boot/StartedGame.h"
#include "combat/abilities/AbilityManager.h"
#include "combat/ship/PlayerShip.h"
#include "core/config/ship/PlayerShipAbilityConfig.h"
#include "engine/graphics/Graphics.h"
#include "engine/ui/Interface.h"
#include "level/LevelContext.h"
#include "rules/GameProgressManager.h"
#include "rules/PlayerShipConfigManager.h"
#include "rules/WalletManager.h"
#include "support/Hits.h"

namespace velmora {
namespace {

/// Fingers reach the controls, and effects come to their end. The world keeps using both until its own.
struct WholeFrame {
    engine::Graphics graphics;
    engine::Interface interface;
};

/// The whole game as a player lives it, from the first start on.
struct Journey : WholeFrame, StartedGame {
    Journey() {
        world.Add(graphics);
        world.Add(interface);
    }

    static LevelContext& Level() { return *LevelContext::Instance(); }
    static const GameProgressManager& Progress() { return GameProgressManager::Instance(); }

    /// False when it takes longer than that many seconds.
    template <class Condition>
    bool PlayUntil(const Condition& isTrue, int seconds) {
        for (int frame = 0; frame < seconds * 64; ++frame) {
            if (isTrue()) return true;
            player.Play(1 / 64.0f);
            Frames();
        }
        return isTrue();
    }
    bool PlayToSector(int sector) {
        return PlayUntil([&] { return Progress().CurrentSector() >= sector; }, 600);
    }
    bool PlayToNextWave() {
        return PlayUntil(
            [] {
                return LevelContext::Instance() && Level().CurrentState() == LevelState::LevelEnemies &&
                       Level().PlayerShip() && !Level().PlayerShip()->Destructible().IsInvincible();
            },
            60);
    }
    static void DestroyShip() {
        Destructible& ship = Level().PlayerShip()->Destructible();
        Hit(ship, ship.MaxHealth());
    }
    /// Through its whole life: it works, cools down, and the fight goes on.
    void UseAbility(const char* id) {
        const auto* ability = PlayerShipConfigManager::Instance().GetAbilityConfigById(id);
        ASSERT_TRUE(ability && PlayToNextWave()) << id;
        AbilityManager& abilities = AbilityManager::Instance();
        abilities.ResetAbilities();
        abilities.UseAbility(*ability);
        EXPECT_NE(abilities.GetState(ability), AbilityState::Available) << id;
        EXPECT_TRUE(PlayUntil([&] { return abilities.GetState(ability) != AbilityState::Active; }, 60)) << id;
    }

    SensiblePlayer player;
};

TEST_F(Journey, LeadsFromTheFirstStartToSectorTwelveAndIntoAnotherDimension) {
    ConsentAndPlay();
    ASSERT_TRUE(PlayToNextWave());
    DestroyShip();
    ASSERT_EQ(Level().CurrentState(), LevelState::PlayerDied);
    ASSERT_TRUE(PlayToNextWave()) << "the next ship fights on";

    ASSERT_TRUE(PlayToSector(4)) << "the first boss can be beaten";
    EXPECT_TRUE(AbilityManager::Instance().GetAbilityInSlot(0)) << "and leaves an ability";
    const auto reaches = [&](LevelState state) {
        return PlayUntil([state] { return Level().CurrentState() == state; }, 300);
    };
    ASSERT_TRUE(reaches(LevelState::BossFight));
    DestroyShip();
    EXPECT_TRUE(reaches(LevelState::BossLost)) << "nobody pays for a repair";
    ASSERT_TRUE(PlayToSector(7)) << "some upgrades later he is beaten, too";
    for (const char* ability :
         {"Laser_Gatling", "Laser_Beam", "Bomb_Bomb", "Shield_Absorb", "Modifier_Crystalization_Device"})
        UseAbility(ability);
    ASSERT_TRUE(PlayToSector(12));

    ASSERT_TRUE(PlayToNextWave());
    const double promised = 100;
    ASSERT_TRUE(Level().Ascent(promised, 1));
    ASSERT_TRUE(PlayUntil([] { return Progress().Dimension() == 2 && LevelContext::Instance(); }, 30));
    EXPECT_GT(WalletManager::Instance().DarkMatter(), 0);
    EXPECT_TRUE(PlayToSector(5)) << "the way begins anew";
    EXPECT_EQ(log.Count(engine::LogLevel::Error), 0);
}

}  // namespace
}  // namespace velmora
