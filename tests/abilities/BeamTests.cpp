/*
 * Fires laser abilities, written as JSON, at targets in fixed places and checks when the beams
 * shine, what they hit and what ends them. Use sets up an ability together with its ray, while one
 * storm is authored as a template and activated by hand. A frame lasts an eighth of a second here,
 * which the expected light pattern and damage rely on.
 */
#include "abilities/Fight.h"
#include "combat/abilities/AbilityManager.h"
#include "combat/abilities/IonStormLaserRay.h"

namespace velmora {
namespace {

using BeamTest = Fight;

constexpr const char* kTiming = R"("offset": 0.5, "BeamTime": 1, "Pause": 0.5, "Mode": "Static")";

TEST_F(BeamTest, TheLastPulseShinesToItsEnd) {
    Destructible& near = AddTarget({0, 0, 20});
    Destructible& behind = AddTarget({0, 0, 40});
    Destructible& beside = AddTarget({5, 0, 20});
    Use(R"("Laser_1": { "LaserRays": ["Ray"], "Duration": 2.5, "DamageFactor": 2 },
        "Ray": { "layer": "Player", "LineRenderer": {}, "IonStormLaserRay": { )" +
            std::string(kTiming) + " } }",
        100, 1, 1);
    auto* ray = test.world.Find<IonStormLaserRay>();
    std::string lit;
    for (int frame = 0; frame < 27 && completions == 0; ++frame) {
        test.RunFrames();
        // Notes the state after each frame. The duration of 2.5 seconds is over after 20 frames,
        // yet the second pulse lights frames 17 to 26, because a pulse that has begun may finish.
        lit += ray->BeamActive() ? '#' : '.';
    }
    // Two pulses of a second, from 0.5 and 2 seconds on, and the time that each needs to fade.
    EXPECT_EQ(lit, "....##########..##########.");
    const double seconds = static_cast<double>(std::ranges::count(lit, '#')) / 8;
    // The 20 lit frames are 2.5 seconds. At 100 damage a second and a factor of 2, that makes 500,
    // give or take 60.
    EXPECT_NEAR(near.ReceivedDamage(), 200 * seconds, 60);
    // Equal damage shows that the beam passes through the nearer target without losing strength.
    EXPECT_EQ(near.ReceivedDamage(), behind.ReceivedDamage());
    EXPECT_EQ(beside.ReceivedDamage(), 0);
}

TEST_F(BeamTest, AResetEndsTheIonStormButNotTheShipsOwnBeams) {
    const std::string ray = R"("Ray": { "layer": "Player", "LineRenderer": {}, "IonStormLaserRay": {} })";
    IAbility& own = Use(R"("Laser_Rotating": { "LaserRays": ["Ray"], "Duration": 1 }, )" + ray);
    AbilityManager::Instance().ResetAbilities();
    EXPECT_TRUE(own.IsActive());
    PooledObjectManager::Instance().ReleaseObject(ship->Owner());
    EXPECT_FALSE(own.IsActive()) << "the ship's beams end with the ship";

    test.Author("templates/Storm.json", R"({ "Prefetchable": { "Id": "Storm" },
        "Laser_IonStorm": { "lasers": ["Ray"], "Duration": 1 }, )" +
                                            ray + " }");
    IAbility& storm = *Take("Storm").Get<IAbility>();
    storm.Activate({});
    AbilityManager::Instance().ResetAbilities();
    // No frame has run since the storm was activated, so its duration can't have ended it. Only
    // the reset can.
    EXPECT_FALSE(storm.IsActive());
}

TEST_F(BeamTest, TheStormTurnsToItsTargetAndHitsCritically) {
    Destructible& target = AddTarget({0, 0, 30});
    // The ray starts out turned by 120 degrees, so damage to the target shows that the storm has
    // turned it.
    Use(R"("Laser_IonStorm": { "lasers": ["Ray"], "Duration": 1, "DPSFactor": 0.5 },
        "Ray": { "layer": "Player", "rotation": [0, 120, 0], "LineRenderer": {}, "IonStormLaserRay": { "BeamTime": 4 } })",
        100, 1, 3);
    test.RunFrames(2);
    const double before = target.ReceivedDamage();
    test.RunFrames(1);
    // Half of 100 is 50 a second. A critical hit makes that four times as much, and a frame of
    // 0.125 seconds then does 25 damage.
    EXPECT_DOUBLE_EQ(target.ReceivedDamage() - before, 50 * 4 * 0.125);
    // While the game is paused, the storm's time runs out, but its light doesn't fade.
    TimeManager::Instance().SetTimeFactor(0);
    // 16 frames are 2 seconds, twice the storm's duration, and still it must not complete.
    test.RunFrames(16);
    EXPECT_EQ(completions, 0);
    TimeManager::Instance().SetTimeFactor(1);
    test.RunFrames(36);
    EXPECT_EQ(completions, 1);
}

}  // namespace
}  // namespace velmora
