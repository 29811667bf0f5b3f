#pragma once

// Reports to the statistics when the player comes and leaves, and how long the player was there.

#include "app/StartSteps.h"
#include "engine/Platform.h"
#include "online/tracking/TrackingManager.h"

namespace velmora {

class PlaySession {
public:
    void trackSessionStart() {
        sessionStart = engine::TheClock().SinceStart();
        StartSteps::Begin<TrackingManager>("session_start");
        TrackingManager::Instance().TrackEvent("session_start", SessionStartEvent{});
    }
    void trackSessionEnd() const {
        const double duration = engine::TheClock().SinceStart() - sessionStart;
        StartSteps::Begin<TrackingManager>("session_end");
        TrackingManager::Instance().TrackEvent("session_end", SessionEndEvent{duration});
    }

protected:
    double sessionStart = 0;  // seconds on a clock that stops while the machine sleeps
};

}  // namespace velmora
