#include "boot/StartedGame.h"
#include "combat/ship/PlayerShip.h"
#include "combat/ship/PlayerShipHelper.h"
#include "level/DPSCounter.h"
#include "level/LevelContext.h"
#include "level/LevelHud.h"
#include "level/SectorBookings.h"
#include "rules/GameProgressManager.h"
#include "rules/SectorBalancing.h"
#include "rules/TutorialManager.h"
#include "rules/WalletManager.h"
#include "support/Hits.h"

namespace velmora {
namespace {

TEST(FireLimit, LooksBackOverFiveSeconds) {
    util::DPSCounter counter(10);
    EXPECT_FALSE(counter.IsDamgeAllowed(1)) << "nobody fires in the first frame";
    counter.IncrementTime(1);
    EXPECT_TRUE(counter.IsDamgeAllowed(9));
    EXPECT_FALSE(counter.IsDamgeAllowed(10));
    counter.CommitDamage(30);
    counter.IncrementTime(2);
    counter.CommitDamage(10);
    EXPECT_FALSE(counter.IsDamgeAllowed(1));
    counter.IncrementTime(4);
    EXPECT_TRUE(counter.IsDamgeAllowed(39)) << "the 30 are forgotten";
    EXPECT_FALSE(counter.IsDamgeAllowed(40));
}

/// The real game, played by somebody who does nothing but fire missiles.
struct Sectors : StartedGame {
    Sectors() {
        ConsentAndPlay();
        TutorialManager::Instance().SetTutorialKey("TAUGHT_UPGRADE", true);  // that lesson waits for a buyer
    }

    static LevelContext& Level() { return *LevelContext::Instance(); }
    static int Sector() { return GameProgressManager::Instance().CurrentSector(); }
    static void FireMissile() {
        const PlayerShip* ship = PlayerShipHelper::PlayerShip();
        if (ship && ship->IsAlive()) ship->MissileLauncher()->Shoot();
    }
    template <class Condition>
    bool PlayUntil(const Condition& isTrue, int seconds) {
        for (int frame = 0; frame < seconds * 64; ++frame) {
            if (isTrue()) return true;
            if (frame % 20 == 0) FireMissile();
            Frames();
        }
        return isTrue();
    }
    bool ReachState(LevelState state, int seconds = 60) {
        return PlayUntil([&] { return LevelContext::Instance() && Level().CurrentState() == state; },
                         seconds);
    }
};

TEST_F(Sectors, EachClearedOneLeadsToTheNextAndPays) {
    ASSERT_TRUE(PlayUntil([] { return Sector() == 2; }, 120));
    EXPECT_GT(WalletManager::Instance().Credits(), 0);
    ASSERT_TRUE(ReachState(LevelState::LevelEnemies));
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
    const auto killShip = [] {
        Destructible& ship = Level().PlayerShip()->Destructible();
        ship.SetInvincible(false);
        Hit(ship, ship.MaxHealth());
    };
    for (int death = 0; death < 2; ++death) {
        killShip();
        EXPECT_EQ(Level().CurrentState(), LevelState::PlayerDied);
        ASSERT_TRUE(ReachState(LevelState::LevelEnemies));
        ASSERT_TRUE(PlayerShipHelper::PlayerShip() && PlayerShipHelper::PlayerShip()->IsAlive());
        EXPECT_EQ(PlayerShipHelper::PlayerShip()->Destructible().HealthPercentage(), 1);
    }
    ASSERT_TRUE(PlayUntil([] { return Sector() == 2; }, 120)) << "the fight goes on";
}

TEST_F(Sectors, AFleeingPlayerFindsTheBossWaiting) {
    ASSERT_TRUE(ReachState(LevelState::LevelEnemies));
    while (!balancing::SectorBalancing::Instance().HasBoss(Sector()))
        ASSERT_TRUE(SectorBookings::CompleteSector());
    Level().SwitchToBossIntroState();
    EXPECT_TRUE(Level().PlayerShip()->Destructible().IsInvincible()) << "a last shot doesn't count";
    ASSERT_TRUE(ReachState(LevelState::BossFight, 20));
    if (SectorProgressDisplay::Current) SectorProgressDisplay::Current->EscapeButtonClicked();
    EXPECT_EQ(Level().CurrentState(), LevelState::BossEscaped);
    ASSERT_TRUE(ReachState(LevelState::LevelEnemies, 30));
    EXPECT_TRUE(Level().LastBossFailed());
}

}  // namespace
}  // namespace velmora
