#pragma once

// Calls back in the next frame, in every frame, or after some time. It uses real time, which goes on while
// the game is stopped.

#include <vector>

#include "core/scene/SingleComponent.h"
#include "core/tasks/CallbackList.h"
#include "engine/Instant.h"

namespace velmora::util {

class Timer : public SingleComponent<Timer> {
public:
    static constexpr const char* kObjectName = "Timer";

    void OnNextFrame(const engine::Callback<>& callback) { onNextFrameCallbacks.AddCallback(callback); }
    void OnEveryFrame(const engine::Callback<>& callback) { onEveryFrameCallback.AddCallback(callback); }
    void RemoveOnEveryFrameCallback(const engine::Callback<>& callback) {
        onEveryFrameCallback.RemoveCallback(callback);
    }
    /// Calls back once, in the first update after that much time.
    void ScheduleCallback(engine::TimeSpan timespan, engine::Callback<> callback);

    void OnUpdate() override;

private:
    struct TimerEntry {
        engine::Instant due;
        engine::Callback<> callback;
    };

    CallbackList onNextFrameCallbacks;
    CallbackList onEveryFrameCallback{true};
    std::vector<TimerEntry> timers;  // sorted, the earliest first
    CallList<> due;
};

}  // namespace velmora::util
