/*
 * Flies shots and fires guns, with speeds and times chosen so that each frame can be worked out by
 * hand. The first half launches missiles directly and follows them to a hit, another target or
 * their end. The second half builds guns from templates and counts their shots frame by frame.
 * Both rely on reservations: a shot's damage already counts as received by its target while the
 * shot is in the air, and is replaced by the real damage on impact or given back if the shot ends
 * otherwise.
 */
#include "combat/Fight.h"
#include "combat/commands/BossActionCmd.h"
#include "combat/enemies/BossContext.h"
#include "combat/weapons/BurstProjectileWeapon.h"
#include "combat/weapons/ProjectileWeapon.h"
#include "combat/weapons/WeaponAggregator.h"
#include "engine/graphics/ParticleSystem.h"
#include "support/Hits.h"

using engine::Object;
using engine::vec3;

namespace velmora {
namespace {

struct ShotTest : Fight {
    // Does what a gun does: it prepares the shot completely, reserves its damage on the target and
    // only then aims it. Without a target the shot flies straight ahead along z.
    MissileProjectile& Launch(Destructible* target, const char* name = "Shot", bool mayFindOthers = true) {
        auto& shot = *Take(name).Get<MissileProjectile>();
        shot.SetDamage(40);
        shot.SetSpeed(64);
        shot.SetStartPath({{0, 0, 0}, {0, 0, 1}});
        const DamageContext context = SureShot();
        shot.SetDamageContext(context);
        if (target) {
            target->AddFutureDamage(40, context);
            shot.SetTarget(*target, mayFindOthers);
        }
        return shot;
    }
};

TEST_F(ShotTest, AShotHitsItsTargetAloneAndNeverFliesThroughIt) {
    Enemy &near = Spawn({0, 0, 10}), &far = Spawn({0, 0, 30});
    Launch(&far.Destructible());
    // The target at 30 is reached in the eighth frame. The nearer enemy is right on the way and
    // must stay unharmed, since the shot is meant for the other one.
    test.RunFrames(10, 0.0625f);  // 4 units a frame, twice the size of an enemy
    EXPECT_EQ(near.Destructible().ReceivedDamage(), 0);
    EXPECT_EQ(far.Destructible().ReceivedDamage(), 40)
        << "the hit releases the damage that the shot had reserved";
    EXPECT_EQ(Count("Shot"), 0);
    EXPECT_EQ(Count("Bang"), 1);
}

TEST_F(ShotTest, ASlowMachineDoesNotCarryAShotPastItsTarget) {
    Enemy& enemy = Spawn({0, 0, 50});
    Launch(&enemy.Destructible());
    // In 0.6 s the shot covers 38.4 units, so a second full step would end at 76.8, well behind
    // the enemy at 50.
    test.RunFrames(4, 0.6f);
    EXPECT_EQ(enemy.Destructible().ReceivedDamage(), 40);
}

TEST_F(ShotTest, AShotFollowsWhatMoves) {
    Enemy& enemy = Spawn({10, 0, 20});
    Launch(&enemy.Destructible());
    for (int i = 0; i < 40 && Count("Shot"); ++i) {
        // The enemy moves sideways by 0.5 in each frame, half as far as the shot flies in that
        // time. The loop ends as soon as the shot is gone.
        enemy.Owner().SetPosition(enemy.Owner().Position() + vec3(-0.5f, 0, 0));
        test.RunFrames(1, 0.015625f);
    }
    EXPECT_EQ(enemy.Destructible().ReceivedDamage(), 40);
}

TEST_F(ShotTest, WithoutItsTargetAShotTakesTheNextOneOrFliesOff) {
    Enemy &first = Spawn({0, 0, 20}), &second = Spawn({8, 0, 20});
    Launch(&first.Destructible());
    test.RunFrames(2, 0.0625f);
    // The shot is 8 units out when its target dies from another weapon.
    first.Destructible().AddDamage(100, WeaponType::Bomb, false, false);
    test.RunFrames(1, 0.0625f);
    // Nothing has hit the second enemy yet; the 40 are the reservation.
    EXPECT_EQ(second.Destructible().ReceivedDamage(), 40)
        << "the shot has reserved its damage on the next enemy";
    test.RunFrames(10, 0.0625f);
    EXPECT_EQ(Count("Shot"), 0);
    // Still 40 and not 80: the hit has replaced the reservation.
    EXPECT_EQ(second.Destructible().ReceivedDamage(), 40);

    Launch(&second.Destructible(), "Shot", false);
    second.Destructible().AddDamage(100, WeaponType::Bomb, false, false);
    // Appears in the same place and from the same pool as the dead target, so it may even be the
    // same object. The shot must not mistake it for its old target.
    Enemy& third = Spawn({8, 0, 20});
    test.RunFrames(20, 0.0625f);
    EXPECT_EQ(Count("Shot"), 0) << "a shot that may not take another target ends off-screen";
    EXPECT_EQ(third.Destructible().ReceivedDamage(), 0);
}

TEST_F(ShotTest, AShieldThatGoesUpAroundAShotIsHit) {
    Enemy& enemy = Spawn({0, 0, 20});
    Launch(&enemy.Destructible());
    // 64 * 0.140625 = 9 units a frame. The hull begins at 19 and the shield at 17, so the shot is
    // inside the shield when that goes up.
    test.RunFrames(2, 0.140625f);  // the shot is at 18: before the hull, where the shield will be
    ASSERT_EQ(Count("Shot"), 1);
    enemy.ActivateShield();
    test.RunFrames(1, 0.015625f);
    EXPECT_EQ(Count("Shot"), 0);
    // The shield absorbs 20 of the 40.
    EXPECT_EQ(enemy.Destructible().ReceivedDamage(), 20);
}

// DisarmAll and KillAll both give back the reservations at once, before another frame runs.
// Disarmed shots may not explode either, so the explosions are counted too.
TEST_F(ShotTest, DisarmedShotsDoNothing) {
    Enemy& enemy = Spawn({0, 0, 20});
    Launch(&enemy.Destructible());
    Launch(player.Get(), "EnemyShot");
    ProjectileManager::Instance().DisarmAll();
    EXPECT_EQ(enemy.Destructible().ReceivedDamage(), 0)
        << "disarmed shots release the damage that they had reserved";
    test.RunFrames(10, 0.0625f);
    EXPECT_EQ(Count("Shot") + Count("EnemyShot") + Count("Bang"), 0);
    EXPECT_EQ(player->ReceivedDamage(), 0);

    Launch(&enemy.Destructible());
    Launch(nullptr, "EnemyShot");
    ProjectileManager::Instance().KillAll();
    EXPECT_EQ(Count("Shot") + Count("EnemyShot"), 0);
    EXPECT_EQ(enemy.Destructible().ReceivedDamage(), 0);
}

TEST_F(ShotTest, EnemyShotsLiveOnTheirOwnClock) {
    Spawn({0, 0, 40});
    // Stops the time of everything that isn't the player's. The player's shot covers 12 units in
    // these three frames, the enemy's none.
    TimeManager::Instance().SetNonPlayerTimeFactor(0);
    Object& mine = Launch(nullptr).Owner();
    Object& theirs = Launch(nullptr, "EnemyShot").Owner();
    test.RunFrames(3, 0.0625f);
    EXPECT_GT(mine.Position().z, 4);
    EXPECT_EQ(theirs.Position().z, 0);
    TimeManager::Instance().SetNonPlayerTimeFactor(1);
}

TEST_F(ShotTest, AVampireHealsThePlayer) {
    test.Author("templates/Bite.json", R"({ "use": "Shot", "Prefetchable": { "Id": "Bite" },
        "MissileProjectile": { "IsVampire": true, "HealthFactor": 0.5 } })");
    player->SetDamage(50);
    Enemy& enemy = Spawn({0, 0, 20});
    enemy.Destructible().SetDamage(70);
    Launch(&enemy.Destructible(), "Bite");
    test.RunFrames(10, 0.0625f);
    // 50 - 0.5 * 30 = 35. Half of the shot's full 40 would have healed 20.
    EXPECT_EQ(player->ReceivedDamage(), 35) << "heals half of the 30 health that the enemy had left";
}

// ---- guns ----

struct GunTest : Fight {
    // The Gunner shares its damage 3 to 1 between a burst gun and a scripted cannon, whose script
    // takes 2 s for two shots. The PlayerGun fires two shots, 0.25 s apart, from points on its
    // left and right, and reloads in 1 s.
    GunTest() {
        test.Author("templates/Gunner.json", R"({
            "use": "Enemy", "Prefetchable": { "Id": "Gunner" },
            "Gun": { "layer": "Enemy", "BurstProjectileWeapon": { "Projectile": "EnemyShot" } },
            "Cannon": {
                "layer": "Enemy", "Muzzle": { "position": [2, 0, 0], "ParticleSystem": { "PlayOnActivation": false } },
                "ProjectileWeapon": { "Identifier": "cannon", "Projectile": "EnemyShot", "Commands": [
                    { "Label": "again" }, { "Wait": 0.5 }, { "LaunchProjectile": "Muzzle" }, { "Wait": 1.5 },
                    { "LaunchProjectile": "Muzzle" }, { "Jump": "again" } ] } },
            "WeaponAggregator": { "Weapons": [ { "Weapon": "Gun", "Factor": 3 }, { "Weapon": "Cannon" } ] }
        })");
        test.Author("templates/PlayerGun.json", R"({
            "Prefetchable": { "Id": "PlayerGun" }, "layer": "Player",
            "BurstProjectileWeapon": { "Projectile": "Shot", "BoostedProjectile": "EnemyShot",
                "BaseCritFactor": 1, "MagazineSize": 2, "BurstDelay": 0.25, "ReloadTime": 1,
                "BulletSpeed": 64, "ControlPoints": [ [1, 0, 0], [-1, 0, 0] ] } })");
    }
    /// How many shots are in the air after each of so many frames: "0012".
    std::string Rhythm(const char* pool, int frames, float seconds) {
        // One digit for each frame, so there may be at most nine shots in the air.
        std::string rhythm;
        for (int i = 0; i < frames; ++i) {
            test.RunFrames(1, seconds);
            rhythm += static_cast<char>('0' + Count(pool));
        }
        return rhythm;
    }
};

TEST_F(GunTest, ABurstGunFiresAndReloadsUntilItIsSwitchedOff) {
    auto& gun = *Take("PlayerGun", {0, 0, 2}).Get<BurstProjectileWeapon>();
    test.RunFrames(1);
    Take("Shot"), ProjectileManager::Instance().KillAll();
    gun.SetDPS(10);
    gun.ForceDeactive(0.5f);
    // Four frames of 0.125 s are just the 0.5 s for which the gun is forced to rest.
    EXPECT_EQ(Rhythm("Shot", 4, 0.125f), "0000");
    EXPECT_EQ(Rhythm("Shot", 4, 0.125f), "0112") << "a burst of two shots, 0.25 s apart";
    ProjectileManager::Instance().KillAll();
    gun.SetSpeedFactor(2);
    EXPECT_EQ(Rhythm("Shot", 6, 0.125f), "000001")
        << "at double speed: 0.5 s to reload, and 0.25 s to the first shot";

    gun.DeactivateWeapon();
    ProjectileManager::Instance().KillAll();
    EXPECT_EQ(Rhythm("Shot", 8, 0.25f), "00000000");
    // The first shot leaves at once and the second after 0.25 s, with the second frame. No third
    // one follows, since the magazine holds two.
    gun.Shoot();
    EXPECT_EQ(Rhythm("Shot", 4, 0.125f), "1222") << "Shoot fires one burst although the gun is switched off";
}

TEST_F(GunTest, DamagePerSecondIsSplitOverGunsAndTheirShots) {
    auto& gunner = Spawn({0, 0, 30}, "Gunner");
    // The burst gun gets 30 of the 40 and the cannon 10. A shot's damage is the gun's share times
    // the length of a cycle, divided by the shots in it: 10 * 2 / 2 = 10 for the cannon and 30 *
    // 2.5 / 5 = 15 for the burst gun.
    gunner.DistributeDPS(40);
    auto& cannon = *gunner.Owner().Find("Cannon")->Get<ProjectileWeapon>();
    cannon.Shoot(*cannon.Owner().Find("Muzzle"));
    EXPECT_EQ(gate.committed, 10) << "a quarter of the 40 damage a second, with two shots in two seconds";
    gunner.Owner().Find("Gun")->Get<BurstProjectileWeapon>()->Shoot();
    test.RunFrames(1);
    EXPECT_EQ(gate.committed, 25)
        << "15 more: three quarters of the 40 a second, with five shots in 2.5 seconds";

    const std::set<std::string> none, named{"cannon"};
    // The set limits the change to guns with these identifiers; an empty one names no gun. The
    // cannon's next shot then commits 8, and 25 + 8 = 33.
    gunner.DistributeDamage(7, &none);
    gunner.DistributeDamage(8, &named);
    cannon.Shoot(*cannon.Owner().Find("Muzzle"));
    EXPECT_EQ(gate.committed, 33);
}

TEST_F(GunTest, AScriptedGunFiresUntilItIsSwitchedOff) {
    auto& cannon = *Spawn({0, 0, 50}, "Gunner").Owner().Find("Cannon")->Get<ProjectileWeapon>();
    cannon.ActivateWeapon();
    // A second activation must not start a second run of the script, which would double the shots
    // counted below.
    cannon.ActivateWeapon();
    test.RunFrames(1);
    // The other gun uses the same pool and would spoil the count.
    cannon.Owner().Parent()->Find("Gun")->SetActive(false);
    ProjectileManager::Instance().KillAll();
    const auto& flash = *cannon.Owner().GetInChildren<engine::ParticleSystem>();
    EXPECT_FALSE(flash.IsPlaying());
    // The frame above has used up 0.125 s of the first wait. The shot due at 0.5 s therefore shows
    // in the second frame, which ends at 0.625 s, and the one due at 2 s in the eighth, which ends
    // at 2.125 s.
    EXPECT_EQ(Rhythm("EnemyShot", 9, 0.25f), "011111122");
    EXPECT_TRUE(flash.IsPlaying());
    cannon.DeactivateWeapon();
    ProjectileManager::Instance().KillAll();
    EXPECT_EQ(Rhythm("EnemyShot", 9, 0.25f), "000000000");
}

TEST_F(GunTest, ThePlayersGunsSpreadTheirFire) {
    auto& gun = *Take("PlayerGun").Get<BurstProjectileWeapon>();
    Enemy &near = Spawn({0, 0, 30}), &far = Spawn({0, 0, 40});
    gun.SetDamage(60);
    // Makes each shot critical, so its 60 damage count as 120.
    gun.SetCritStats(1, 1);
    test.RunFrames(2, 0.25f);
    // The shots are still on their way after 0.5 s, so these are reservations. The first one
    // exceeds the near enemy's health, which sends the second shot to the far enemy.
    EXPECT_EQ(near.Destructible().ReceivedDamage(), 120);
    EXPECT_EQ(far.Destructible().ReceivedDamage(), 120);
    test.RunFrames(15, 0.0625f);
    EXPECT_EQ(hud.Read(), "-120! $5 -120! $5 ");
}

TEST_F(GunTest, EnemiesDontFireWhileTheirTimeStandsStillOrTheFireGateIsClosed) {
    Enemy& gunner = Spawn({0, 0, 30}, "Gunner");
    gunner.DistributeDamage(10);
    gunner.Owner().Find("Cannon")->Get<Weapon>()->ActivateWeapon();
    // Each obstacle is tried on its own for 5 s, long enough for several rounds of both guns.
    TimeManager::Instance().SetNonPlayerTimeFactor(0);
    test.RunFrames(20, 0.25f);
    TimeManager::Instance().SetNonPlayerTimeFactor(1);
    gate.isOpen = false;
    test.RunFrames(20, 0.25f);
    EXPECT_EQ(gate.committed, 0);
    // Stricter than counting shots: a missing pool means that none was ever taken, not even one
    // that has ended since.
    EXPECT_EQ(PooledObjectManager::Instance().FindPool("EnemyShot"), nullptr);
}

}  // namespace
}  // namespace velmora
