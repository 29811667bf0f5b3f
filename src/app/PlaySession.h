#pragma once

// The time from when the player comes to when they leave, as the statistics hear of it.

#include "app/StandIns.h"
#include "engine/Application.h"
#include "engine/Platform.h"

namespace velmora {

class PlaySession {
public:
    void trackSessionStart() {
        sessionStartTime = engine::TheClock().UtcNow();
        TrackingManager::Instance().TrackEvent("session_start", SessionStartEvent{});
    }
    void trackSessionEnd() const {
        const double duration = (engine::Application::Current().LeftAt() - sessionStartTime).Seconds();
        TrackingManager::Instance().TrackEvent("session_end", SessionEndEvent{duration});
    }

protected:
    engine::DateTime sessionStartTime;  // UTC
};

}  // namespace velmora
