// While a fight goes on, time, queues, pools and events must not allocate memory.

#include <gtest/gtest.h>

#include "core/events/EventBus.h"
#include "core/events/GameEvents.h"
#include "core/pools/PooledObjectManager.h"
#include "core/tasks/GlobalTaskQueue.h"
#include "core/tasks/Timer.h"
#include "core/time/TimeManager.h"
#include "support/Allocations.h"
#include "support/TestWorld.h"

using engine::Callback;

namespace velmora {
namespace {

/// Fires two shots in each frame, releases them three frames later, and listens to everything.
struct Gunner : engine::Component {
    // Registers once for the whole run, so these two callbacks come in addition to those requested
    // anew in each frame.
    void OnStart() override {
        TimeManager::Instance().AddDeltaTimeCallback(Callback<float>::Of<&Gunner::OnTime>(this));
        EventBus::Instance().Register<eventbus::BossHealthChangedEvent>(
            Callback<const eventbus::BossHealthChangedEvent&>::Of<&Gunner::OnBossHealth>(this));
    }
    void OnUpdate() override {
        PooledObjectManager& pools = PooledObjectManager::Instance();
        // Three rows of two shots take turns: frame 3 comes back to the row of frame 0 and
        // releases what was fired there. During the first three frames the Refs are still empty.
        for (engine::Ref<engine::Object>& shot : shots[frame++ % 3]) {
            // Releasing before taking lets the pool hand the same object out again, so it needs no
            // more than six shots.
            if (shot) pools.ReleaseObject(*shot);
            shot = pools.GetObject(projectile, {0, 0, static_cast<float>(frame)});
        }
        EventBus::Instance().Send(eventbus::BossHealthChangedEvent{0.5});
        // Starts a new fade while earlier ones may still be running. It reports to no callback and
        // so adds nothing to the count.
        TimeManager::Instance().FadeTimeFactor(1, 0.3f, util::SplineEasing::CubicOut);
        TimeManager::Instance().Wait(0.2f, Callback<>::Of<&Gunner::OnCall>(this));
        TimeManager::Instance().OnNextFrame(Callback<>::Of<&Gunner::OnCall>(this));
        util::Timer::Instance().OnNextFrame(Callback<>::Of<&Gunner::OnCall>(this));
        util::Timer::Instance().ScheduleCallback(engine::TimeSpan::FromSeconds(0.2),
                                                 Callback<>::Of<&Gunner::OnCall>(this));
    }
    void OnTime(float) { ++calls; }
    void OnBossHealth(const eventbus::BossHealthChangedEvent&) { ++calls; }
    void OnCall() { ++calls; }

    std::shared_ptr<engine::Template> projectile;
    engine::Ref<engine::Object> shots[3][2];
    int frame = 0;
    int calls = 0;
};

TEST(SteadyPlay, AsksForNoMemory) {
    TestWorld test;
    test.Author("templates/shot.json", R"({ "Prefetchable": { "Id": "shot" } })");
    auto& gunner = engine::Object::Create("gunner").Add<Gunner>();
    gunner.projectile = engine::Assets::Load<engine::Template>("shot");
    // Creates the queue now, so that its own allocations fall before the measurement.
    GlobalTaskQueue::Instance();
    // Gives pools and lists time to grow to the size they need in steady play, which includes
    // waits of 0.2 s that overlap over several frames.
    test.RunFrames(50);

    const size_t before = AllocationCount();
    // A counter stuck at zero would make the comparison below pass without proving anything.
    ASSERT_GT(before, 0u) << "the allocation counter doesn't work";
    const int callsBefore = gunner.calls;
    test.RunFrames(200);
    EXPECT_EQ(AllocationCount() - before, 0u);
    // Six calls a frame: time, boss health, two waits and two next-frame callbacks. Waits begun
    // before the measurement make up for those still open at its end. The count also proves that
    // the work was really done and not skipped.
    EXPECT_EQ(gunner.calls - callsBefore, 200 * 6);
}

}  // namespace
}  // namespace velmora
