/*
 * Follows single hits on the player and on one enemy with 100 health, from the raw damage to what
 * is taken, shown and paid. Most expectations go through Taken, which compares the received damage
 * before and after a hit, so earlier hits don't disturb later ones. The HUD's text is the second
 * witness. Reading it also empties it, so the order of hits and reads matters.
 */
#include "combat/Fight.h"
#include "support/Hits.h"

using engine::Callback;

namespace velmora {
namespace {

struct DamageTest : Fight {
    DamageTest() { body = &Spawn({0, 0, 20}).Destructible(); }

    // The first flag says whether the hit was reserved with AddFutureDamage before, the second
    // whether it is critical.
    static double Taken(Destructible& hit, double damage, DamageContext context = SureShot()) {
        const double before = hit.ReceivedDamage();
        hit.AddDamage(damage, context, false, false);
        return hit.ReceivedDamage() - before;
    }

    Destructible* body;
};

TEST_F(DamageTest, APlayerDodgesAndDamageWithoutAKindCountsTwice) {
    EXPECT_EQ(Taken(*player, 30), 30);
    EXPECT_EQ(Taken(*player, 30, SureShot(WeaponType::None)), 60);
    EXPECT_EQ(hud.Read(), "-30 -60 ");
    DamageContext lucky = SureShot();
    // The context carries the random number, so a test decides the dodge itself: 0 makes the
    // player dodge.
    lucky.rng_val = 0;
    EXPECT_EQ(Taken(*player, 30, lucky), 0);
    EXPECT_EQ(hud.Read(), "dodge ");
    EXPECT_EQ(Taken(*body, 30, lucky), 30) << "enemies never dodge";
}

TEST_F(DamageTest, ResearchProtectsThePlayer) {
    AddResearch("Projectile_Resistance", 0.25);
    AddResearch("Elite_Boss_Resistance", 0.5);
    AddResearch("Laser_Resistance", 2);
    ShipRules::Load();
    EXPECT_EQ(Taken(*player, 40), 30);
    EXPECT_EQ(Taken(*player, 40, SureShot(WeaponType::Missile)), 40);
    EXPECT_EQ(Taken(*player, 40, SureShot(WeaponType::Laser)), 0)
        << "a resistance above 100% blocks all damage";
    DamageContext elite = SureShot();
    elite.DamageSource = DamageReceiverType::EliteBoss;
    // 40 * 0.75 * 0.5 = 15. If the two were added up, 10 would be left.
    EXPECT_EQ(Taken(*player, 40, elite), 15) << "both resistances apply, one after the other";
}

// The template gives the shield 0.2 of the 100 health, so it absorbs 20. Each activation starts
// with the full capacity again: of the later hit of 30, 10 get through.
TEST_F(DamageTest, AShieldTakesDamageFirstAndBreaks) {
    Enemy& enemy = *body->Get<Enemy>();
    enemy.ActivateShield();
    EXPECT_NE(body->Collider(), body->Get<engine::Collider>());
    EXPECT_EQ(Taken(*body, 20), 0) << "the shield absorbs damage up to its capacity";
    EXPECT_EQ(hud.Read(), "");
    EXPECT_TRUE(enemy.Owner().Find("Bubble")->IsActive())
        << "a shield without capacity left stays up until the next hit";
    EXPECT_EQ(Taken(*body, 5), 5);
    EXPECT_FALSE(enemy.Owner().Find("Bubble")->IsActive());
    EXPECT_EQ(body->Collider(), body->Get<engine::Collider>());

    enemy.ActivateShield();
    EXPECT_EQ(body->GetAppliedDamage(30, SureShot()), 30)
        << "damage that the shield absorbs counts as applied, too";
    EXPECT_EQ(Taken(*body, 30), 10);
    body->SetDamage(95);
    // The body has 5 health left behind a fresh shield of 20.
    enemy.ActivateShield();
    EXPECT_EQ(body->GetAppliedDamage(60, SureShot()), 0) << "applied damage is never negative";
}

TEST_F(DamageTest, AListenerCanPreventALethalHit) {
    int warnings = 0;
    // Called before the damage is counted, so making the enemy invincible here still stops the
    // very hit that caused the call. The callback is kept in a variable because the same one is
    // needed to remove it.
    const auto save = Callback<Destructible&>::Do([&](Destructible& dying) {
        ++warnings;
        dying.SetInvincible(true);
    });
    body->BeforeLethalDamage += save;
    EXPECT_EQ(Taken(*body, 99), 99);
    EXPECT_EQ(warnings, 0);
    EXPECT_EQ(Taken(*body, 1), 0);
    EXPECT_EQ(warnings, 1);
    EXPECT_TRUE(body->IsAlive());

    body->BeforeLethalDamage -= save;
    body->SetInvincible(false);
    Taken(*body, 500);
    EXPECT_FALSE(body->IsAlive());
    // Read after the first kill has paid.
    const double credits = database.Inventory().Currencies.Credits;
    Taken(*body, 500);
    EXPECT_EQ(database.Inventory().Currencies.Credits, credits) << "a dead enemy doesn't pay again";
}

TEST_F(DamageTest, WhatRegeneratesHealsOnceInEachInterval) {
    body->Regenerate = true;
    body->RegenerationPercentage = 0.125f;
    body->SetDamage(50);
    // A frame lasts 0.125 s unless a test says otherwise. Each second heals 12.5 of the 100
    // health, so 12.5 damage is left.
    test.RunFrames(3 * 8);  // three seconds
    EXPECT_EQ(body->ReceivedDamage(), 50 - 3 * 12.5);
}

TEST_F(DamageTest, ReservedDamageKeepsOtherGunsAwayUntilItExpires) {
    body->AddFutureDamage(60, SureShot());
    test.RunFrames(8);  // one second
    // The first 60 leave the enemy worth a shot; together the 120 exceed its health. The new
    // reservation also renews the old one. Otherwise the first 60 would expire a second earlier,
    // and the enemy would be a target again too soon.
    body->AddFutureDamage(60, SureShot());
    EXPECT_FALSE(body->IsTargetable());
    // Exactly two seconds later the reservation still holds; it ends with the next frame.
    test.RunFrames(16);
    EXPECT_FALSE(body->IsTargetable());
    test.RunFrames(1);
    EXPECT_TRUE(body->IsTargetable()) << "reserved damage expires two seconds after the last reservation";

    body->AddFutureDamage(100, SureShot());
    // The hit takes the place of its reservation. Counted twice, the 100 would bring the health
    // below 0.
    body->AddDamage(100, SureShot(), true, false);
    EXPECT_EQ(body->UnclampedHealth(), 0);
}

TEST_F(DamageTest, BeamsShowTheirNumbersInSums) {
    // Three hits make 0.75, and the second one is critical. One critical hit is enough to mark the
    // whole sum when the fourth brings it to 1.
    for (int i = 0; i < 3; ++i) body->AddDamage(0.25, SureShot(WeaponType::Laser), false, i == 1);
    test.RunFrames();
    EXPECT_EQ(hud.Read(), "") << "a sum below 1 isn't shown yet";
    body->AddDamage(0.25, SureShot(WeaponType::Laser), false, false);
    test.RunFrames();
    EXPECT_EQ(hud.Read(), "-1! ");
    player->SetDamage(50);
    for (int i = 0; i < 4; ++i) player->AddHealth(0.5, true);
    test.RunFrames();
    EXPECT_EQ(hud.Read(), "+2 ");
    EXPECT_EQ(player->ReceivedDamage(), 48);

    body->AddDamage(0.5, SureShot(WeaponType::Laser), false, false);
    // 0.5 + 99 are shown together, before any further frame, because nobody would collect the sum
    // after the death.
    body->AddDamage(99, SureShot(WeaponType::Laser), false, false);
    EXPECT_EQ(hud.Read(), "-99.5 $5 ") << "when the enemy dies, the sum is shown at once";
}

}  // namespace
}  // namespace velmora
