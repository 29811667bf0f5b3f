/*
 * Drives the shared request queue and its timers once a frame, in a fixed order: queued requests,
 * intervals, requests started elsewhere, then scheduled actions. Callbacks run inside these steps
 * and may add new work, so the lists are kept valid before each call.
 */
#include "online/requests/NimbraService.h"

#include <algorithm>

#include "core/Phase.h"
#include "engine/Platform.h"
#include "engine/World.h"

namespace velmora {

REGISTER_COMPONENT(NimbraService, Phase::Tasks);

// The pauses between attempts are 10, 20, 40 and then 60 seconds.
NimbraService::NimbraService() : RequestQueue({}, [](float pause) { return std::min(pause * 2, 60.0f); }) {}

void NimbraService::OnUpdate() {
    const float seconds = engine::World::Current().FrameTime();
    CheckRequests(seconds);
    for (Interval* interval : {&every10Seconds, &every60Seconds, &every300Seconds}) interval->Pass(seconds);
    CompleteExternalRequests();
    RunScheduledActions(seconds);
}

/// Goes from the newest to the oldest, since a callback may add a request.
void NimbraService::CompleteExternalRequests() {
    for (size_t i = externalRequests.size(); i-- > 0;) {
        if (!externalRequests[i].request->IsDone()) continue;
        // Taken out of the list before the call, since a callback that adds a request may move the
        // elements.
        const ExternalWWW done = std::move(externalRequests[i]);
        externalRequests.erase(externalRequests.begin() + static_cast<std::ptrdiff_t>(i));
        done.callback(*done.request);
    }
}

/// Calls back at most once a frame. The time beyond the period counts for the next one.
void NimbraService::Interval::Pass(float seconds) {
    elapsed += seconds;
    if (elapsed < period) return;
    elapsed -= period;
    callbacks();
}

void NimbraService::RunScheduledActions(float seconds) {
    if (scheduledActions.empty()) return;
    std::vector<engine::Callback<>> due;
    std::erase_if(scheduledActions, [&](ScheduledAction& scheduled) {
        scheduled.timeLeft -= seconds;
        if (scheduled.timeLeft > 0) return false;
        due.push_back(std::move(scheduled.action));
        return true;
    });
    // Runs after erase_if has finished, because an action may call ScheduleAction, which changes
    // the list.
    for (const auto& action : due) action();
}

engine::DateTime NimbraService::GetServerTime() const {
    return engine::TheClock().LocalNow() - ServerTimeDiff();
}

engine::TimeSpan NimbraService::LastServerResponse() const { return ServerHeardAt().Elapsed(); }

}  // namespace velmora
