#pragma once

// The time from when the player comes to when they leave, as the statistics hear of it.

#include "app/StartSteps.h"
#include "engine/Application.h"
#include "engine/Platform.h"
#include "online/tracking/TrackingManager.h"

namespace velmora {

class PlaySession {
public:
    void trackSessionStart() {
        sessionStartTime = engine::TheClock().UtcNow();
        StartSteps::Begin<TrackingManager>("session_start");
        TrackingManager::Instance().TrackEvent("session_start", SessionStartEvent{});
    }
    void trackSessionEnd() const {
        const double duration = (engine::Application::Current().LeftAt() - sessionStartTime).Seconds();
        StartSteps::Begin<TrackingManager>("session_end");
        TrackingManager::Instance().TrackEvent("session_end", SessionEndEvent{duration});
    }

protected:
    engine::DateTime sessionStartTime;  // UTC
};

}  // namespace velmora
