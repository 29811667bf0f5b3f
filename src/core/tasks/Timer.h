#pragma once

// Calls back in the next frame, in every frame, or when the clock on the wall says so. Unlike the game's time
// it never stands still.

#include <vector>

#include "core/scene/SingleComponent.h"
#include "core/tasks/CallbackList.h"
#include "engine/Time.h"

namespace velmora::util {

class Timer : public SingleComponent<Timer> {
public:
    static constexpr const char* kObjectName = "Timer";

    void OnNextFrame(const engine::Callback<>& callback) { onNextFrameCallbacks.AddCallback(callback); }
    void OnEveryFrame(const engine::Callback<>& callback) { onEveryFrameCallback.AddCallback(callback); }
    void RemoveOnEveryFrameCallback(const engine::Callback<>& callback) {
        onEveryFrameCallback.RemoveCallback(callback);
    }
    /// Once, in the first update at that time or after it.
    void ScheduleCallback(engine::TimeSpan timespan, engine::Callback<> callback);

    void OnUpdate() override;

private:
    struct TimerEntry {
        engine::DateTime timestamp;  // UTC
        engine::Callback<> callback;
    };

    CallbackList onNextFrameCallbacks;
    CallbackList onEveryFrameCallback{true};
    std::vector<TimerEntry> timers;  // the next one first
    CallList<> due;
};

}  // namespace velmora::util
