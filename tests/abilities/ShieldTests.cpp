/*
 * Checks what shields absorb, when they end and what the display is told. A shield is activated
 * through Use, Hit then strikes the ship, and the test compares the damage that got through with
 * the shield's capacity, which is the ability's value of 100 times its factor. Ring stands in for
 * the display and remembers the shield bound to it. Frames last 0.125 seconds.
 */
#include "abilities/Fight.h"
#include "combat/ShieldRing.h"

namespace velmora {
namespace {

// Registers itself as the current ring while it lives, so that shields find it without being told.
struct Ring : engine::Living, ShieldRing {
    Ring() { Current = this; }
    ~Ring() override { Current = nullptr; }
    // Casts across to the component, so that tests can compare it with the ability that Use
    // returns.
    void Bind(IShield& shown) override { shield = dynamic_cast<engine::Component*>(&shown); }
    void Unbind() override { shield = nullptr; }
    engine::Component* shield = nullptr;
};

struct ShieldTest : Fight {
    // Enough health to survive the hits that get through here.
    ShieldTest() { ship->SetMaxHealth(1000); }
    Ring ring;
};

constexpr const char* kCapacity = R"("PlayerCapacityShield": { "CapacityFactor": 1 })";

TEST_F(ShieldTest, TakesItsCapacityAndLetsTheRestPass) {
    IAbility& shield = Use(kCapacity);
    EXPECT_EQ(ring.shield, &shield);
    Hit(*ship, 60);
    // 60 + 40 use up the capacity of 100 exactly; the next hit passes in full and ends the shield.
    Hit(*ship, 40);
    EXPECT_EQ(ship->ReceivedDamage(), 0);
    EXPECT_EQ(completions, 0) << "a shield without capacity left stays up until the next hit";
    Hit(*ship, 1);
    EXPECT_EQ(ship->ReceivedDamage(), 1);
    EXPECT_EQ(completions, 1);
    EXPECT_EQ(ring.shield, nullptr);
    Hit(*ship, 5);
    EXPECT_EQ(ship->ReceivedDamage(), 6);
}

TEST_F(ShieldTest, EndsWithItsShipAndDoesNotProtectTheNextOne) {
    IAbility& shield = Use(kCapacity);
    // Losing the ship ends the shield without the callback.
    PooledObjectManager::Instance().ReleaseObject(ship->Owner());
    EXPECT_FALSE(shield.IsActive());
    EXPECT_EQ(ring.shield, nullptr);

    // The pool may hand out the same object again, so a shield still attached to it would show
    // here.
    Destructible& next = *Take("Ship").Get<Destructible>();
    Hit(next, 7);
    EXPECT_EQ(next.ReceivedDamage(), 7);
    EXPECT_EQ(ring.shield, nullptr);
    EXPECT_EQ(completions, 0);
}

TEST_F(ShieldTest, ExplodesWhenItBreaks) {
    // Far away on purpose: the explosion reaches enemies at a distance of 500, too.
    Destructible& far = AddTarget({500, 0, 0});
    const IAbility& shield = Use(R"("Bubble": { "Collider": {} }, "PlayerEMPShield": {
            "ColliderObj": "Bubble", "CapacityFactor": 1, "DamageFactor": 3, "DamageDelay": 0.25, "ExplosionParticles": ["."]
        },
        "ParticleSystem": { "PlayOnActivation": false, "Duration": 0.5, "Bursts": [{ "Count": 1 }], "Life": [0.1, 0.1] })");
    const engine::Object& bubble = *shield.Owner().Children().front();
    EXPECT_TRUE(bubble.IsActive());
    // 100 of the 150 are absorbed. The explosion follows after 0.25 seconds, which is two frames,
    // and does 100 * 3 = 300.
    Hit(*ship, 150);
    EXPECT_EQ(ship->ReceivedDamage(), 50);
    EXPECT_FALSE(bubble.IsActive()) << "the bubble disappears as soon as the shield breaks";
    test.RunFrames(1);
    EXPECT_EQ(far.ReceivedDamage(), 0);
    test.RunFrames(1);
    EXPECT_EQ(far.ReceivedDamage(), 300);
    EXPECT_EQ(completions, 0);
    // The callback waits for the particles, and the explosion isn't repeated meanwhile.
    test.RunFrames(6);
    EXPECT_EQ(completions, 1);
    EXPECT_EQ(far.ReceivedDamage(), 300);

    // The bubble belongs to the first instance, so this relies on the pool giving that instance
    // out again.
    Take("Ability").Get<IAbility>()->Activate({});
    EXPECT_TRUE(bubble.IsActive()) << "the bubble is shown again at the next activation";
}

TEST_F(ShieldTest, BlocksAllDamageForSomeGameTime) {
    Use(R"("PlayerTimeShield": { "Time": 1 })");
    bool isAskedForRepair = false;
    ship->BeforeLethalDamage +=
        engine::Callback<Destructible&>::Do([&](Destructible&) { isAskedForRepair = true; });
    // Far more than the ship's 1000 health, yet the event before a lethal hit must not come: the
    // shield steps in earlier.
    Hit(*ship, 1e9);
    EXPECT_FALSE(isAskedForRepair);
    TimeManager::Instance().SetTimeFactor(0.5f);
    // At half speed, one second of game time takes 16 frames instead of 8.
    test.RunFrames(15);
    EXPECT_EQ(ship->ReceivedDamage(), 0);
    EXPECT_EQ(completions, 0);
    test.RunFrames(1);
    EXPECT_EQ(completions, 1);
    Hit(*ship, 2);
    EXPECT_EQ(ship->ReceivedDamage(), 2);
}

}  // namespace
}  // namespace velmora
