/*
 * Runs guns and laser beams whose firing is scripted by a list of commands, and checks how often
 * they fire, how much damage arrives and when they stop. The gun abilities get their weapon from a
 * second object in the same JSON, and their callback comes when the script has run through. A
 * frame lasts 0.125 seconds, which turns the waits of the scripts into the frame counts used here.
 */
#include "abilities/Fight.h"
#include "combat/lasers/LaserRay.h"
#include "combat/projectiles/MissileProjectile.h"
#include "combat/weapons/Weapon.h"
#include "gamedb/model/ShipData.h"

namespace velmora {
namespace {

struct GunTest : Fight {
    GunTest() {
        test.Author("templates/Bullet.json", R"({
            "layer": "Projectile", "Prefetchable": { "Id": "Bullet" }, "MissileProjectile": {}, "Collider": {}
        })");
        test.Author("templates/Ray.json", R"({
            "layer": "Player", "Prefetchable": { "Id": "Ray" }, "LaserRay": {}, "LineRenderer": {}
        })");
    }
    /// All shots so far, since none returns to the pool early enough to be fired again.
    int Shots() {
        // The pool may not exist before the first shot, which counts as none.
        const ObjectPool* pool = PooledObjectManager::Instance().FindPool("Bullet");
        return pool ? pool->PooledCount() : 0;
    }
};

TEST_F(GunTest, TheGatlingGunFiresItsRoundsAndStaysUntilTheShipGoes) {
    // The ability's LoopCount of 3 takes the place of the 100 in the script's jump condition.
    // Three rounds of 0.25 seconds make 0.75 seconds, so the callback comes in the sixth frame.
    IAbility& gun =
        Use(R"("Projectile_GattlingGun": { "Weapon": "Gun", "LoopVariable": "rounds", "LoopCount": 3 },
        "Gun": { "layer": "Player", "ProjectileWeapon": { "Projectile": "Bullet", "Speed": 1, "Commands": [
            { "ContextVariable": { "VariableName": "rounds", "Action": "Set", "Value": 0 } },
            { "Label": "again" },
            { "LaunchProjectile": "." },
            { "Wait": 0.25 },
            { "ContextVariable": { "VariableName": "rounds", "Action": "Add", "Value": 1 } },
            { "Jump": { "JumpLabel": "again", "Condition": "variable(rounds) < 100" } }
        ] } })");
    test.RunFrames(5);
    EXPECT_EQ(completions, 0);
    test.RunFrames(1);
    EXPECT_EQ(completions, 1);
    EXPECT_EQ(Shots(), 3);
    EXPECT_TRUE(gun.IsActive());
    PooledObjectManager::Instance().ReleaseObject(ship->Owner());
    EXPECT_FALSE(gun.IsActive());
}

TEST_F(GunTest, BeamsFollowTheirTargetAndDoAllDamageWhileTheyBurn) {
    AddTarget({0, 0, 30});
    // This target is about 23 away from the ship and the other one 30. The sum expected below is
    // the damage of both beams, so both have to pick this one.
    Destructible& target = AddTarget({12, 0, 20});
    const_cast<transaction::db::ShipData&>(database.ShipData())
        .boosts.SetPremiumBoost(PermanentPremiumBoostType::DamageDoubler);
    Use(R"("LaserWeaponAbility": { "Weapon": "Gun", "DPSFactor": 0.1 },
        "Gun": { "layer": "Player", "LaserWeapon": { "Laser": "Ray", "LaserPoints": [".", "."], "Commands": [
            { "Wait": 1 }, { "LaserBeam": "Retarget" }, { "LaserBeam": "Activate" }, { "Wait": 2 },
            { "LaserBeam": "Deactivate" }, { "Wait": 3 }
        ] } })",
        100, 1, 1);
    // Seven frames are 0.875 seconds, just short of the first wait; with the 41 below they make
    // the script's 6 seconds.
    test.RunFrames(7);
    EXPECT_EQ(target.ReceivedDamage(), 0);
    for (int frame = 0; frame < 41; ++frame) {
        // Moves the target sideways by 20.5 in total, so a beam that kept its first direction
        // would lose it.
        target.Owner().SetPosition(target.Owner().Position() - engine::vec3(0.5f, 0, 0));
        test.RunFrames();
    }
    EXPECT_EQ(completions, 1);
    // 10 a second for 6 seconds, doubled by the critical hits and by the doubler; one frame does 15.
    EXPECT_NEAR(target.ReceivedDamage(), 10 * 6 * 2 * 2, 15);
}

TEST_F(GunTest, ABeamThatIsSwitchedOffWhileItLightsUpDoesNoMoreHarm) {
    Destructible& target = AddTarget({0, 0, 20});
    LaserRay& ray = *Take("Ray").Get<LaserRay>();
    // 80 a second makes 10 in a frame of 0.125 seconds.
    ray.SetDamage(80, false);
    ray.Activate();
    test.RunFrames(1);
    EXPECT_EQ(target.ReceivedDamage(), 10);
    ray.Deactivate();
    test.RunFrames(4);
    EXPECT_EQ(target.ReceivedDamage(), 10);
    // Damage goes on from 10 to 20, so switching the ray off early doesn't spoil its next use.
    ray.Activate();
    test.RunFrames(1);
    EXPECT_EQ(target.ReceivedDamage(), 20);
}

}  // namespace
}  // namespace velmora
