/*
 * Tests small parts of the program that need only a test platform or an empty world: tracking
 * contexts, settings for single devices, idleness, sessions and play time. Most of them move the
 * clock or run frames themselves, so the limits are hit exactly.
 */
#include <gtest/gtest.h>

#include "app/GameLifecycle.h"
#include "core/IdleStateManager.h"
#include "core/config/ConfigIndexManager.h"
#include "core/config/GlobalConfig.h"
#include "core/config/device/DeviceSpecificConfigManager.h"
#include "engine/Application.h"
#include "engine/input/Input.h"
#include "online/tracking/TrackingContext.h"
#include "rules/GameContext.h"
#include "support/TestWorld.h"

namespace velmora {
namespace {

TEST(TrackingContextTest, ContextsAreAppendedOrReplaced) {
    using enum TrackingContext::TrackingContextType;
    TrackingContext context;
    EXPECT_EQ(context.GetContext(Banner), "");
    context.AdToContext(Banner, "sessionStart");
    context.AdToContext(Banner, "sale");
    EXPECT_EQ(context.GetContext(Banner), "sessionStart-sale");
    context.SetContext(Banner, "ingameBanner");
    EXPECT_EQ(context.GetContext(Banner), "ingameBanner");
}

TEST(DeviceConfig, TheFirstThatFitsThisVeryDeviceCounts) {
    TestWorld test;
    const auto author = [&](const std::string& name, const std::string& model, int margin) {
        test.Author(name + ".json",
                    R"({ "type": "DeviceSpecificConfig", "MarginTop": )" + std::to_string(margin) +
                        R"(, "Device": { "Platform": "Android", "Model": ")" + model + R"(" } })");
    };
    // The case of the model counts, so "a" doesn't fit "Phone X". Both "b" and "c" do, and the
    // earlier one in the index wins with a margin of 2.
    author("a", "phone x", 1), author("b", "Phone X", 2), author("c", "Phone X", 3);
    test.Author(ConfigIndexManager::GetIndexFileForType("DeviceSpecificConfig") + ".json",
                R"({ "type": "ConfigAssetIndex", "files": ["a", "b", "c"] })");
    DeviceSpecificConfigManager manager;
    engine::Platform& device = engine::Platform::Current();
    device.name = "Android", device.deviceModel = "Phone X";
    RunToEnd(manager.InitCo());
    ASSERT_TRUE(manager.CurrentConfig());
    EXPECT_EQ(manager.CurrentConfig()->MarginTop, 2);
    // No model is written like this, so the second search must also drop the config found by the
    // first.
    device.deviceModel = "PHONE X";
    RunToEnd(manager.InitCo());
    EXPECT_FALSE(manager.CurrentConfig());
}

TEST(IdleState, ATouchKeepsThePlayerActive) {
    TestPlatform platform;
    engine::Assets assets;
    engine::World world;
    engine::Input& input = engine::Input::Current();
    IdleStateManager manager;
    const engine::TimeSpan limit = GlobalConfig::Instance().InterstitialConfig.IdleTimeSpan();
    ASSERT_GT(limit.ticks, 1);
    const auto pass = [&](engine::TimeSpan span) {
        platform.clock.Advance(span);
        input.BeginFrame();
        world.RunFrame(0);
        return manager.IdleState();
    };
    // One tick before the limit the player is still active, and the next tick makes him idle.
    EXPECT_EQ(pass({limit.ticks - 1}), IdleStateManager::State::Active);
    EXPECT_EQ(pass({1}), IdleStateManager::State::Idle);
    input.Tap({5, 5});
    EXPECT_EQ(pass({1}), IdleStateManager::State::Active);
    // The finger has to be gone first, since the idle time is measured from the last touch. Then
    // the full limit passes again.
    pass({1}), pass({1});  // the finger leaves
    EXPECT_EQ(pass(limit), IdleStateManager::State::Idle);
}

TEST(GameLifecycleTest, SessionsLastFromComingToLeaving) {
    TestWorld test;
    engine::Application application;
    std::string noted;
    // Keeps only the end of each step's name from its last underscore, such as "_start".
    const auto note = engine::Callback<const std::string&>::Do(
        [&](const std::string& step) { noted += step.substr(step.rfind('_')); });
    StartSteps::Begun += note;
    GameLifecycle& life = GameLifecycle::Instance();
    // A second GameLifecycle must not announce anything, or each step would be noted twice.
    engine::Object::Create("Second").Add<GameLifecycle>();
    test.RunFrames();
    application.SetPaused(true);
    application.SetPaused(false);
    EXPECT_EQ(noted, "_start_end_start");
    // The callback writes to a local variable, so it must be removed before the test ends.
    StartSteps::Begun -= note;

    int calls = 0;
    // Asks for the next frame again from within its own call. That must wait for the following
    // frame and not run in the same one, which would never end.
    engine::Callback<> again = engine::Callback<>::Do([&] {
        ++calls;
        life.OnNextFrame(again);
    });
    life.OnNextFrame(again);
    test.RunFrames();
    EXPECT_EQ(calls, 1);
    test.RunFrames();
    EXPECT_EQ(calls, 2);
}

TEST(PlayTime, OnlyWholeSecondsCount) {
    TestWorld test;
    GameContext context;
    context.Initialize();
    context.Initialize();  // doesn't count twice
    test.RunFrames(1);
    test.RunFrames(19);
    EXPECT_EQ(context.Playtime(), 2);
    // 20 frames gave 2 whole seconds and 4 more give the third. The fraction left over from the
    // first 20 is therefore kept and not cut off.
    test.RunFrames(4);
    EXPECT_EQ(context.Playtime(), 3);
}

}  // namespace
}  // namespace velmora
