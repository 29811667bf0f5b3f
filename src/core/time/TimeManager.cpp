/*
 * Advances the game's time each frame. Fades and timers run first, on real time; then the frame's
 * lengths are computed from the factors and handed to the callbacks. Setting a factor marks the
 * lengths as outdated, so the next read computes them anew.
 */
#include "core/time/TimeManager.h"

#include "core/Phase.h"
#include "engine/World.h"

using engine::World;

namespace velmora {

REGISTER_COMPONENT(TimeManager, Phase::Time);

void TimeManager::OnUpdate() {
    const float frameTime = World::Current().FrameTime();
    // Set before the timers run, so a timer's callback that reads the game time gets this frame's,
    // with the moved factors.
    dirty = true;
    timeFactor.Move(frameTime);
    npTimeFactor.Move(frameTime);
    RunTimers(frameTime);

    ComputeFrameTimes();
    if (deltaTime > 0) updateCallbacks.Call(deltaTime);
    realtimeCallbacks.Call(frameTime);
    nextFrameCallbacks.CallAndForget();
}

void TimeManager::RunTimers(float frameTime) {
    // From the last to the first: timers that are added meanwhile wait for the next frame.
    for (size_t i = timers.size(); i-- > 0;) {
        timers[i].TimeToWait -= frameTime;
        if (timers[i].TimeToWait > 0) continue;
        // Taken out and erased before the call, because the callback may add timers, which can
        // move the vector's memory.
        const engine::Callback<> callback = std::move(timers[i].Callback);
        timers.erase(timers.begin() + static_cast<std::ptrdiff_t>(i));
        callback();
    }
}

void TimeManager::ComputeFrameTimes() {
    const float frameTime = World::Current().FrameTime();
    deltaTime = frameTime * timeFactor.Value();
    // With factors 0.5 and 0.2, a frame of 0.02 s lasts 0.01 s for the player and 0.002 s for the
    // others.
    npDeltaTime = timeFactor.Value() * (frameTime * npTimeFactor.Value());
    dirty = false;
}

float TimeManager::DeltaTime(Clock clock) {
    if (clock == Clock::Real) return World::Current().FrameTime();
    return clock == Clock::NonPlayer ? NonPlayerDeltaTime() : DeltaTime();
}

void TimeManager::SetTimeFactor(float value) {
    timeFactor.Set(value);
    dirty = true;
}

void TimeManager::SetNonPlayerTimeFactor(float value) {
    npTimeFactor.Set(value);
    dirty = true;
}

void TimeManager::FadeTimeFactor(float value, float duration, util::SplineEasing easing) {
    timeFactor.To(value, duration, easing);
}

void TimeManager::FadeNonPlayerTimeFactor(float value, float duration, util::SplineEasing easing) {
    npTimeFactor.To(value, duration, easing);
}

void TimeManager::HandleMenuScreenPopEvent() {
    if (pausingMenus && pausingMenus->KeepGameStopped()) return;
    FadeTimeFactor(1, 0.3f, util::SplineEasing::CubicOut);
}

}  // namespace velmora
