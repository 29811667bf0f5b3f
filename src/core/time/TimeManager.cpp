#include "core/time/TimeManager.h"

#include "core/Phase.h"
#include "engine/World.h"

using engine::World;

namespace velmora {

REGISTER_COMPONENT(TimeManager, Phase::Time);

namespace {

void Advance(std::optional<util::ValueEasing>& fade, float& factor, float frameTime) {
    if (!fade) return;
    fade->Increase(frameTime);
    factor = fade->Current();
    if (fade->EndReached()) fade.reset();
}

}  // namespace

void TimeManager::OnUpdate() {
    const float frameTime = World::Current().FrameTime();
    dirty = true;
    Advance(timeFactorEasing, timeFactor, frameTime);
    Advance(npTimeFactorEasing, npTimeFactor, frameTime);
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
        const engine::Callback<> callback = std::move(timers[i].Callback);
        timers.erase(timers.begin() + static_cast<std::ptrdiff_t>(i));
        callback();
    }
}

void TimeManager::ComputeFrameTimes() {
    const float frameTime = World::Current().FrameTime();
    deltaTime = frameTime * timeFactor;
    npDeltaTime = timeFactor * (frameTime * npTimeFactor);
    dirty = false;
}

void TimeManager::SetTimeFactor(float value) {
    timeFactor = value;
    timeFactorEasing.reset();
    dirty = true;
}

void TimeManager::SetNonPlayerTimeFactor(float value) {
    npTimeFactor = value;
    npTimeFactorEasing.reset();
    dirty = true;
}

void TimeManager::FadeTimeFactor(float value, float duration, util::SplineEasing easing) {
    timeFactorEasing.emplace(timeFactor, value, duration, easing);
}

void TimeManager::FadeNonPlayerTimeFactor(float value, float duration, util::SplineEasing easing) {
    npTimeFactorEasing.emplace(npTimeFactor, value, duration, easing);
}

void TimeManager::HandleMenuScreenPopEvent() {
    if (pausingMenus && pausingMenus->KeepGameStopped()) return;
    FadeTimeFactor(1, 0.3f, util::SplineEasing::CubicOut);
}

}  // namespace velmora
