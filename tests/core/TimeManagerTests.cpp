/*
 * Checks how real frames become game time, fades and callbacks. The fixture builds a world, takes
 * its TimeManager and steps it frame by frame, each frame being 0.125 seconds of real time.
 * Callbacks append letters to one shared string, from which a test reads who was called and in
 * which order. As the frame length is a power of two, its sums can be compared exactly.
 */
#include "core/time/TimeManager.h"

#include <gtest/gtest.h>

#include "support/TestWorld.h"

using engine::Callback;

namespace velmora {
namespace {

struct TimeManagerTest : testing::Test {
    // The first test reads DeltaTime() without running a frame itself, so it relies on this one.
    TimeManagerTest() { test.RunFrames(); }
    Callback<> Note(char letter) {
        return Callback<>::Do([this, letter] { noted += letter; });
    }
    // Empties the string as it returns it, so that the next check sees new letters only.
    std::string Noted() { return std::exchange(noted, {}); }

    TestWorld test;
    // Has to stay below test: members are built in this order, and the world comes first.
    TimeManager& time = TimeManager::Instance();
    std::string noted;
};

struct Menus : engine::Living, PausingMenus {
    bool stopped = true;
    bool KeepGameStopped() const override { return stopped; }
};

TEST_F(TimeManagerTest, FactorsShapeTheFrame) {
    EXPECT_EQ(TimeManager::DeltaTime(), 0.125f);
    time.SetTimeFactor(0.5f);
    time.SetNonPlayerTimeFactor(0.25f);
    EXPECT_EQ(TimeManager::DeltaTime(), 0.0625f) << "a new factor counts at once";
    // 0.125 * 0.5 * 0.25. The general factor slows the others too, so NonPlayerTimeFactor() is the
    // product 0.5 * 0.25 and not the value that was set.
    EXPECT_EQ(TimeManager::NonPlayerDeltaTime(), 0.015625f);
    EXPECT_EQ(time.NonPlayerTimeFactor(), 0.125f);
}

TEST_F(TimeManagerTest, WhileTheGameStandsStillOnlyRealTimeGoesOn) {
    std::vector<float> game, real;
    time.AddDeltaTimeCallback(Callback<float>::Do([&](float delta) { game.push_back(delta); }));
    time.AddRealtimeCallback(Callback<float>::Do([&](float delta) { real.push_back(delta); }));
    test.RunFrames();
    time.SetTimeFactor(0);
    time.Wait(0.25f, Note('t'));
    test.RunFrames(2);
    // The one entry is from the frame before the stop. A frame without game time isn't reported as
    // a delta of 0.
    EXPECT_EQ(game, std::vector{0.125f});
    EXPECT_EQ(real, (std::vector{0.125f, 0.125f, 0.125f}));
    EXPECT_EQ(Noted(), "t");
}

TEST_F(TimeManagerTest, FadesRunOnRealTime) {
    time.SetTimeFactor(0);
    time.FadeTimeFactor(1, 0.5f, util::SplineEasing::Linear);
    test.RunFrames(2);
    EXPECT_EQ(time.TimeFactor(), 0.5f);
    test.RunFrames(2);
    EXPECT_EQ(time.TimeFactor(), 1);
    time.FadeTimeFactor(0, 0.5f, util::SplineEasing::Linear);
    time.FadeNonPlayerTimeFactor(0.1f, 0, util::SplineEasing::Linear);
    test.RunFrames();
    // One of four frames took the factor from 1 to 0.75, while a fade of no length is already at
    // its end.
    EXPECT_EQ(time.NonPlayerTimeFactor(), 0.75f * 0.1f);
    time.SetTimeFactor(0.9f);
    // Five frames are 0.625 seconds, in which the fade of 0.5 seconds would have reached 0.
    test.RunFrames(5);
    EXPECT_EQ(time.TimeFactor(), 0.9f) << "setting the factor ends its fade";
}

TEST_F(TimeManagerTest, OneFrameCallsEverybodyInOrder) {
    time.OnNextFrame(Callback<>::Do([&] {
        noted += 'n';
        time.OnNextFrame(Note('N'));
    }));
    time.AddRealtimeCallback(Callback<float>::Do([&](float) { noted += 'r'; }));
    time.AddDeltaTimeCallback(Callback<float>::Do([&](float) { noted += 'd'; }));
    time.Wait(0.1f, Note('1'));
    time.Wait(0, Callback<>::Do([&] {
                  noted += '2';
                  time.Wait(0, Note('3'));
              }));
    test.RunFrames();
    // The order goes by kind: timers, game time, real time, next frame. A timer or next-frame call
    // that is added during its own round waits for the following frame, hence the 3 and the N
    // below.
    EXPECT_EQ(Noted(), "21drn") << "the latest timer comes first";
    test.RunFrames();
    EXPECT_EQ(Noted(), "3drN");
}

struct Leaver : engine::Living {
    void Leave(float) {
        ++calls;
        // Removes itself while the list is being called. The Callback is made anew here, so it
        // must be found by its method and object.
        TimeManager::Instance().RemoveRealtimeCallback(Callback<float>::Of<&Leaver::Leave>(this));
    }
    int calls = 0;
};

TEST_F(TimeManagerTest, ACallbackThatLeavesDoesNotHideTheNext) {
    Leaver first, second;
    for (Leaver* leaver : {&first, &second})
        time.AddRealtimeCallback(Callback<float>::Of<&Leaver::Leave>(leaver));
    time.AddRealtimeCallback(Callback<float>::Do([&](float) {
        if (noted.empty()) time.AddRealtimeCallback(Callback<float>::Do([&](float) { noted += 'a'; }));
    }));
    test.RunFrames();
    EXPECT_EQ(Noted(), "a") << "a callback that is added meanwhile is called in the same frame";
    test.RunFrames();
    EXPECT_EQ(first.calls, 1);
    EXPECT_EQ(second.calls, 1);
}

TEST_F(TimeManagerTest, TheLastMenuLetsTheGameRunAgain) {
    Menus menus;
    time.SetPausingMenus(&menus);
    time.SetTimeFactor(0);
    time.HandleMenuScreenPopEvent();
    test.RunFrames(3);
    // Popping a menu changes nothing as long as KeepGameStopped() holds.
    EXPECT_EQ(time.TimeFactor(), 0);
    menus.stopped = false;
    time.HandleMenuScreenPopEvent();
    test.RunFrames(2);
    EXPECT_GT(time.TimeFactor(), 0.9f);
    test.RunFrames();
    EXPECT_EQ(time.TimeFactor(), 1);
}

TEST_F(TimeManagerTest, ThereIsOnlyOne) {
    engine::Object& second = engine::Object::Create("second");
    second.Add<TimeManager>();
    EXPECT_TRUE(second.IsDestroyed());
    EXPECT_EQ(&TimeManager::Instance(), &time);

    test.Author("scenes/empty.json", "{}");
    test.world.LoadScene("empty");
    test.RunFrames();
    // Without a scene change the last check would prove nothing.
    ASSERT_EQ(test.world.SceneName(), "empty");
    EXPECT_EQ(&TimeManager::Instance(), &time) << "the TimeManager outlives the scene";
}

}  // namespace
}  // namespace velmora
