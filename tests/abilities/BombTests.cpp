/*
 * Plays bombs against enemies with a million health and checks in which frame the hits land, when
 * the light goes out and when the callback comes. Use writes the ability's JSON as a template and
 * activates an instance at once; RunFrames then moves time on in steps of 0.125 seconds, so delays
 * in the JSON can be counted in frames.
 */
#include "abilities/Fight.h"
#include "combat/abilities/AbilityManager.h"

namespace velmora {
namespace {

using BombTest = Fight;

// A pulse that lasts one second.
constexpr const char* kPulse = R"("Bomb_NovaPulse": {
        "DamageFactor": 2, "DamageDelay": [0.25, 0.375], "Particles": ["."], "OnHitExplosion": null
    },
    "ParticleSystem": { "PlayOnActivation": false, "Duration": 1, "Bursts": [{ "Count": 1 }], "Life": [0.5, 0.5] })";

TEST_F(BombTest, HitsOneEnemyInEachFrameAndThoseThatStillWaitOnlyOnce) {
    std::vector<Destructible*> targets;
    for (int i = 0; i < 3; ++i) targets.push_back(&AddTarget({i, 0, 30}));
    // One digit per target: a hit does 100 * DamageFactor 2 = 200, so 400 damage reads as 2.
    const auto hits = [&] {
        std::string text;
        for (const Destructible* target : targets)
            text += std::to_string(int(target->ReceivedDamage() / 200));
        return text;
    };
    Use(kPulse);
    // The second blast finds two targets still waiting for the first one and adds just the target
    // already hit. So the course ends with 211, not 222.
    std::string course;
    for (int frame = 0; frame < 8; ++frame) {
        test.RunFrames();
        course += hits() + " ";
    }
    // The second blast comes when the first one has hit one of three.
    EXPECT_EQ(course, "000 000 100 110 111 211 211 211 ");
    EXPECT_EQ(completions, 0) << "the callback waits until the bomb's particles are gone";
    test.RunFrames(4);
    EXPECT_EQ(completions, 1);
}

TEST_F(BombTest, ItsLightGoesWithItsClipAlthoughEnemiesStillWait) {
    for (int i = 0; i < 8; ++i) AddTarget({i, 0, 30});
    test.Author("animations/Flash.json", R"({ "length": 0.5 })");
    const IAbility& bomb = Use(R"("Bomb_Bomb": { "DamageDelay": [0.125], "BombPlane": "Plane" },
        "Animation": { "Clip": "Flash" }, "Plane": {})");
    const engine::Object& light = *bomb.Owner().Children().front();
    test.RunFrames(2);
    EXPECT_TRUE(light.IsActive());
    // Six frames are 0.75 seconds, past the clip's 0.5, while eight enemies at one hit a frame
    // still keep the bomb busy.
    test.RunFrames(4);
    EXPECT_FALSE(light.IsActive());
    EXPECT_EQ(completions, 0);
    test.RunFrames(4);
    EXPECT_EQ(completions, 1);
}

TEST_F(BombTest, EachHitCanBeCritical) {
    Destructible& target = AddTarget();
    Use(kPulse, 100, 1, 1.5);
    test.RunFrames(8);
    // Two blasts of 200, and a certain critical hit multiplies by 1 + 1.5.
    EXPECT_DOUBLE_EQ(target.ReceivedDamage(), 2 * 200 * 2.5);
}

TEST_F(BombTest, ResetEndsTheBombWithoutTheCallback) {
    Destructible& target = AddTarget();
    IAbility& bomb = Use(kPulse);
    // One frame is 0.125 seconds, so the first blast at 0.25 is still to come.
    test.RunFrames(1);
    AbilityManager::Instance().ResetAbilities();
    EXPECT_FALSE(bomb.IsActive());
    test.RunFrames(16);
    EXPECT_EQ(completions, 0);
    EXPECT_EQ(target.ReceivedDamage(), 0);
}

}  // namespace
}  // namespace velmora
