#include "core/tasks/Timer.h"

#include <algorithm>

#include "core/Phase.h"

namespace velmora::util {

REGISTER_COMPONENT(Timer, Phase::Tasks);

void Timer::ScheduleCallback(engine::TimeSpan timespan, engine::Callback<> callback) {
    const engine::Instant time = engine::Instant::Now() + timespan;
    const auto later =
        std::upper_bound(timers.begin(), timers.end(), time,
                         [](auto moment, const TimerEntry& entry) { return moment < entry.due; });
    timers.insert(later, {time, std::move(callback)});
}

void Timer::OnUpdate() {
    onNextFrameCallbacks.CallCallbacks();
    onEveryFrameCallback.CallCallbacks();

    // Due callbacks are taken out first, so that one that schedules itself again without a delay waits for
    // the next frame.
    const engine::Instant now = engine::Instant::Now();
    const auto later = std::find_if(timers.begin(), timers.end(),
                                    [now](const TimerEntry& entry) { return entry.due > now; });
    for (auto entry = timers.begin(); entry != later; ++entry) due.Add(std::move(entry->callback));
    timers.erase(timers.begin(), later);
    due.CallAndForget();
}

}  // namespace velmora::util
