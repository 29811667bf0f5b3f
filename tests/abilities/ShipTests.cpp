/*
 * Tests the real ship in flight: upgrades and boosts that take effect at once, its machine gun and
 * missiles, its death and relaunch, and the guns of bosses aimed at it. Many tests measure damage
 * as a difference between two moments, with a pause before the first one so that earlier shots
 * don't count. Others count pooled objects, either those ever made or those active now. A frame is
 * a thirtieth of a second.
 */
#include "abilities/RealFight.h"
#include "actions/FightItemTransactions.h"
#include "actions/HangarTransactions.h"
#include "combat/ship/MissileLauncher.h"
#include "combat/weapons/Weapon.h"
#include "gamedb/model/Statistics.h"
#include "rules/FightTime.h"
#include "support/Hits.h"

namespace velmora {
namespace {

struct ShipTest : RealFight {
    // The database is handed out read-only, so the test casts that away to set the sector
    // directly.
    ShipTest() { const_cast<transaction::db::Statistics&>(database.Statistics()).progress.SetSector(1); }
    void Upgrade(ShipPropertyType type, int level) {
        // The transaction takes the number of levels to add, not the level to reach: from 3 to 10
        // it is given 7.
        transaction::UpgradeShipPropertyTransaction upgrade(type, level - ships.GetLevel(type), 0, kTellNow);
        database.ApplyTransaction(upgrade);
    }
    // Counts what the pool has made, in use or not, so a number that stays the same proves reuse.
    // A pool that doesn't exist yet counts as 0.
    static int MadeOf(const char* pool) {
        const ObjectPool* found = PooledObjectManager::Instance().FindPool(pool);
        return found ? found->PooledCount() : 0;
    }
    // Goes through the children of all pools and counts the active ones with this id; objects
    // waiting for reuse are inactive.
    static int Flying(const char* id) {
        int flying = 0;
        for (const auto& pool : PooledObjectManager::Instance().Owner().Children())
            for (const auto& object : pool->Children())
                flying += object->IsActiveSelf() && object->Get<Prefetchable>()->Id == id;
        return flying;
    }
    /// Missiles in the air after so many frames. None arrives that early.
    int MissilesAfter(int frames) {
        RunFrames(frames);
        return Flying("ShipMissile");
    }
    MissileLauncher& Launcher() { return *ship->MissileLauncher(); }
    /// A gun ahead of the undamaged ship.
    Weapon& AddBossGun(const char* name) {
        // The gun is switched off until a test activates it, and the ship's damage starts at 0, so
        // what it has later comes from this gun.
        auto& gun = *engine::Assets::Load<engine::Template>(name)->Instantiate().Get<Weapon>();
        gun.Owner().SetPosition({0, 0, 40});
        gun.SetDPS(10);
        ship->Destructible().SetDamage(0);
        return gun;
    }
};

TEST_F(ShipTest, TurnsUpgradesIntoGunsAndArmourAtOnce) {
    RunFrames(30);
    EXPECT_EQ(MadeOf("ShipBullet"), 0) << "a new player has no machine gun yet";
    Upgrade(ShipPropertyType::MachineGun, 1);
    RunFrames(30);
    EXPECT_GT(MadeOf("ShipBullet"), 0);

    const auto missileDamage = [&] {
        RunFrames(2);  // the pause between two missiles
        // No frame runs between the two readings, so machine gun bullets in flight can't add to
        // the difference.
        const double before = Damage();
        Launcher().Shoot();  // reserves its damage at once
        return Damage() - before;
    };
    Destructible& hull = ship->Destructible();
    const double health = hull.MaxHealth(), damage = missileDamage();
    // Some damage that the upgrade must leave alone while the maximum health rises.
    hull.SetDamage(50);
    Upgrade(ShipPropertyType::Missile, 30);
    EXPECT_GT(missileDamage(), damage);
    EXPECT_GT(hull.MaxHealth(), health) << "upgrading the missiles raises the hull's health, too";
    EXPECT_EQ(hull.ReceivedDamage(), 50) << "an upgrade doesn't repair the hull";

    const double upgradedHealth = hull.MaxHealth(), upgradedDamage = missileDamage();
    // A boost of 1 adds the full value once more, hence the factor of 2 for damage and health.
    boosts.SetTemporaryMultiplicatorBoost(BoostType::BountyRushBoost, 1);
    EXPECT_NEAR(missileDamage() / upgradedDamage, 2, 1e-9);
    EXPECT_NEAR(hull.MaxHealth() / upgradedHealth, 2, 1e-9);
}

TEST_F(ShipTest, ADoublerEndsInTheMiddleOfTheFight) {
    Upgrade(ShipPropertyType::MachineGun, 10);
    transaction::UseDoubleMGDamageItemTransaction doubler({}, 10, true, 0, kTellNow);
    database.ApplyTransaction(doubler);
    const auto damageInAWhile = [&] {
        RunFrames(60);  // until what was fired before has hit
        const double before = Damage();
        RunFrames(300);
        return Damage() - before;
    };
    const double doubled = damageInAWhile();
    // Lets the doubler's 10 pass at once. The ratio below has a wide tolerance because the number
    // of bullets that land in 300 frames varies a little.
    FightTime::AddTimePassed(10);
    EXPECT_NEAR(damageInAWhile() / doubled, 0.5, 0.1);
    FightTime::SwapTimePassed();
}

TEST_F(ShipTest, ItsMachineGunFallsSilentForAJump) {
    Upgrade(ShipPropertyType::MachineGun, 10);
    const auto fires = [&] {
        RunFrames(30);  // until what was fired before has hit
        const double before = Damage();
        RunFrames(30);
        return Damage() > before;
    };
    EXPECT_TRUE(fires());
    ship->DeactivatWeapons();
    EXPECT_FALSE(fires());
    ship->ActivateWeapons();
    EXPECT_TRUE(fires());
}

TEST_F(ShipTest, FliesAgainAfterItsDeathWithTheSameParts) {
    // Reads the ship anew at each call, so it also counts the parts of a relaunched one.
    const auto parts = [&] { return ship->PartContainer().Children().size(); };
    EXPECT_EQ(parts(), 6u);
    const int made = MadeOf("CockpitFalcon");
    for (int death = 0; death < 3; ++death) {
        // Beyond the maximum health of 1e12, but it takes a hit to make the ship die of it.
        ship->Destructible().SetDamage(2e12);
        Hit(ship->Destructible(), 1);
        EXPECT_EQ(PlayerShipHelper::PlayerShip(), nullptr);
        // After its death the ship is no longer the player's, but its object still exists and has
        // to be given back before the next launch.
        PlayerShipHelper::DestroyPlayerShip(*ship);
        Launch();
        EXPECT_EQ(PlayerShipHelper::PlayerShip(), ship);
        EXPECT_EQ(parts(), 6u);
    }
    // Three more launches made no new cockpit.
    EXPECT_EQ(MadeOf("CockpitFalcon"), made);
}

TEST_F(ShipTest, MissilesLeaveOneByOne) {
    // Five taps without a frame between them launch one missile. The other four are dropped, not
    // saved up, or more than two would fly below.
    for (int tap = 0; tap < 5; ++tap) Launcher().Shoot();
    EXPECT_EQ(MissilesAfter(0), 1);
    RunFrames(2);
    Launcher().StartAutoFire(0);
    EXPECT_EQ(MissilesAfter(9), 2) << "automatic fire for 0 seconds launches one missile";
    EXPECT_EQ(Flying("PlayerMissileTrail"), 2);
    RunFrames(60);
    EXPECT_EQ(Flying("PlayerMissileTrail"), 0) << "trails that have faded go back to their pool";
}

TEST_F(ShipTest, AutomaticFireWaitsForTheEndOfACutscene) {
    Launcher().StartAutoFire(0.5f);
    TimeManager::SetCutsceneActive(true);
    EXPECT_EQ(MissilesAfter(30), 0);
    // The half second hasn't started to run down during the cutscene.
    EXPECT_EQ(Launcher().AutoFireCounter(), 0.5f);
    TimeManager::SetCutsceneActive(false);
    // Missiles leave 0.25 seconds apart, and 14 frames are about 0.47 seconds: one at the start
    // and one after 8 frames.
    EXPECT_EQ(MissilesAfter(14), 2) << "automatic fire launches four missiles a second";
}

TEST_F(ShipTest, OnlyTheNewestBombOfABossHurts) {
    Weapon& gun = AddBossGun("guns/Bomb");
    gun.ActivateWeapon();
    RunFrames(10);
    // Used again after 10 frames, while the first bomb is still on its way. Both together do 300,
    // not 600.
    gun.ActivateWeapon();
    RunFrames(90);
    EXPECT_EQ(ship->Destructible().ReceivedDamage(), 10 * 30);
    gun.ActivateWeapon();
    RunFrames(90);
    EXPECT_EQ(ship->Destructible().ReceivedDamage(), 2 * 10 * 30) << "a bomb that is used again hurts again";
}

TEST_F(ShipTest, ABossLaserStaysOffOnceItIsSwitchedOff) {
    Weapon& gun = AddBossGun("guns/Laser");
    gun.ActivateWeapon();
    RunFrames(30);
    gun.DeactivateWeapon();
    RunFrames(10);  // until the beam has faded
    const double taken = ship->Destructible().ReceivedDamage();
    EXPECT_GT(taken, 0);
    RunFrames(3 * 30);  // its script would light the beam again meanwhile
    EXPECT_EQ(ship->Destructible().ReceivedDamage(), taken);
}

}  // namespace
}  // namespace velmora
