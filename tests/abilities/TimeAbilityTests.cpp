/*
 * Checks that the slowdown leaves the player's time alone, lasts its full duration and ends early
 * on a reset, in frames of 0.125 seconds.
 */
#include "abilities/Fight.h"
#include "combat/abilities/AbilityManager.h"

namespace velmora {
namespace {

using TimeAbilityTest = Fight;

TEST_F(TimeAbilityTest, HoldsBackAllButThePlayer) {
    Use(R"("ChronoStop": { "Duration": 2 })");
    const TimeManager& time = TimeManager::Instance();
    test.RunFrames(4);
    EXPECT_FLOAT_EQ(time.NonPlayerTimeFactor(), 0.1f);
    EXPECT_FLOAT_EQ(time.TimeFactor(), 1);
    // 15 frames are 1.875 of the 2 seconds. The duration runs at full speed; slowed to a tenth it
    // would take 160 frames.
    test.RunFrames(11);
    EXPECT_EQ(completions, 0);
    test.RunFrames(1);
    EXPECT_EQ(completions, 1);
    test.RunFrames(4);
    EXPECT_FLOAT_EQ(time.NonPlayerTimeFactor(), 1);
}

TEST_F(TimeAbilityTest, AResetEndsTheSlowdown) {
    Use(R"("ChronoStop": { "Duration": 5 })");
    test.RunFrames(4);
    AbilityManager::Instance().ResetAbilities();
    test.RunFrames(4);
    EXPECT_FLOAT_EQ(TimeManager::Instance().NonPlayerTimeFactor(), 1);
}

}  // namespace
}  // namespace velmora
