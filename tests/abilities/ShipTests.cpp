#include "abilities/RealFight.h"
#include "gamedb/model/ShipData.h"
#include "gamedb/model/Statistics.h"
#include "rules/FightTime.h"
#include "support/Hits.h"

namespace velmora {
namespace {

struct ShipTest : RealFight {
    void Upgrade(ShipPropertyType type, int level) {
        const_cast<transaction::db::ShipData&>(database.ShipData()).upgrades.SetLevel(type, level);
        ships.NotifyShipPropertyUpgraded(type);
    }
    static int MadeOf(const char* pool) {
        const ObjectPool* found = PooledObjectManager::Instance().FindPool(pool);
        return found ? found->PooledCount() : 0;
    }
    /// Missiles in the air after so many frames. None arrives that early.
    int MissilesAfter(int frames) {
        RunFrames(frames);
        int flying = 0;
        for (const auto& pool : PooledObjectManager::Instance().Owner().Children())
            for (const auto& object : pool->Children())
                flying += object->IsActiveSelf() && object->Get<Prefetchable>()->Id == "ShipMissile";
        return flying;
    }
    MissileLauncher& Launcher() { return *ship->MissileLauncher(); }
};

TEST_F(ShipTest, TurnsUpgradesIntoGunsAndArmourAtOnce) {
    const_cast<transaction::db::Statistics&>(database.Statistics()).progress.SetSector(1);
    RunFrames(30);
    EXPECT_EQ(MadeOf("ShipBullet"), 0) << "a new player has no machine gun yet";
    Upgrade(ShipPropertyType::MachineGun, 1);
    RunFrames(30);
    EXPECT_GT(MadeOf("ShipBullet"), 0);

    Destructible& hull = ship->Destructible();
    const double before = hull.MaxHealth();
    hull.SetDamage(50);
    Upgrade(ShipPropertyType::Missile, 30);
    EXPECT_GT(hull.MaxHealth(), before) << "upgrading the missiles raises the hull's health, too";
    EXPECT_EQ(hull.ReceivedDamage(), 50) << "an upgrade doesn't repair the hull";
}

TEST_F(ShipTest, ADoublerEndsInTheMiddleOfTheFight) {
    const_cast<transaction::db::Statistics&>(database.Statistics()).progress.SetSector(1);
    const_cast<transaction::db::ShipData&>(database.ShipData())
        .boosts.AddTemporaryBoost(TemporaryBoostType::MGDamage_x2, 10);
    Upgrade(ShipPropertyType::MachineGun, 10);
    const auto damageInAWhile = [&] {
        RunFrames(60);  // until what was fired before has hit
        const double before = Damage();
        RunFrames(300);
        return Damage() - before;
    };
    const double doubled = damageInAWhile();
    FightTime::AddTimePassed(10);
    EXPECT_NEAR(damageInAWhile() / doubled, 0.5, 0.1);
    FightTime::SwapTimePassed();
}

TEST_F(ShipTest, FliesAgainAfterItsDeathWithTheSameParts) {
    const auto parts = [&] { return ship->PartContainer().Children().size(); };
    EXPECT_EQ(parts(), 6u);
    const int made = MadeOf("CockpitFalcon");
    for (int death = 0; death < 3; ++death) {
        ship->Destructible().SetDamage(2e12);
        Hit(ship->Destructible(), 1);
        EXPECT_EQ(PlayerShipHelper::PlayerShip(), nullptr);
        PlayerShipHelper::DestroyPlayerShip(*ship);
        Launch();
        EXPECT_EQ(PlayerShipHelper::PlayerShip(), ship);
        EXPECT_EQ(parts(), 6u);
    }
    EXPECT_EQ(MadeOf("CockpitFalcon"), made);
}

TEST_F(ShipTest, MissilesLeaveOneByOne) {
    for (int tap = 0; tap < 5; ++tap) Launcher().Shoot();
    EXPECT_EQ(MissilesAfter(0), 1);
    RunFrames(2);
    Launcher().StartAutoFire(0);
    EXPECT_EQ(MissilesAfter(4), 2) << "automatic fire for 0 seconds launches one missile";
}

TEST_F(ShipTest, AutomaticFireWaitsForTheEndOfACutscene) {
    Launcher().StartAutoFire(0.5f);
    TimeManager::SetCutsceneActive(true);
    EXPECT_EQ(MissilesAfter(30), 0);
    EXPECT_EQ(Launcher().AutoFireCounter(), 0.5f);
    TimeManager::SetCutsceneActive(false);
    EXPECT_EQ(MissilesAfter(14), 2) << "automatic fire launches four missiles a second";
}

TEST_F(ShipTest, OnlyTheNewestBombOfABossHurts) {
    auto& gun = *engine::Assets::Load<engine::Template>("guns/Bomb")->Instantiate().Get<Weapon>();
    gun.Owner().SetPosition({0, 0, 40});
    gun.SetDPS(10);
    ship->Destructible().SetDamage(0);
    gun.ActivateWeapon();
    RunFrames(10);
    gun.ActivateWeapon();
    RunFrames(90);
    EXPECT_EQ(ship->Destructible().ReceivedDamage(), 10 * 30);
}

}  // namespace
}  // namespace velmora
