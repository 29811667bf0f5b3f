#pragma once

// The game reports each step of the player here, such as taps and opened screens. Players haven't agreed to
// be watched that closely: all events are discarded at once, so nothing is kept and nothing leaves the
// device.
//
// The parts that recording would need are ready: a buffer for UBEvents, and the text in which a backend would
// get them.

#include <cstdint>
#include <glm/vec2.hpp>
#include <string>
#include <unordered_map>

#include "core/DataStream.h"
#include "engine/Platform.h"
#include "rules/Manager.h"

namespace velmora {

class UBEvent;

class UserBehaviourTracker : public Manager<UserBehaviourTracker> {
public:
    void TrackSessionStart(const std::string& /*context*/) {}
    void TrackSessionEnd() {}
    // Places on the screen count from (0, 0) to (1, 1).
    void TrackUIClick(const std::string& /*element*/, glm::vec2 /*place*/) {}
    void TrackTapDown(int64_t /*finger*/, glm::vec2 /*place*/) {}
    void TrackTapUp(int64_t /*finger*/, glm::vec2 /*place*/) {}
    void TrackShowScreen(const std::string& /*id*/) {}
    void TrackHideScreen(const std::string& /*id*/) {}
    void TrackTutorialEvent(const std::string& /*event*/) {}
    void TrackBossCompleted(int /*sector*/) {}
    void TrackBossFailed(int /*sector*/, bool /*escaped*/) {}
    void TrackFPS(int /*framesPerSecond*/) {}

    // Nothing calls these while nothing is recorded.

    void trackEvent(const UBEvent& /*event*/) {}
    void sendTrackingData(bool /*force*/) {}
    /// True until the first jump into another dimension.
    bool ShouldTrack() const;
    /// Empties the buffer into a Base64 text.
    std::string serializeStream();
    /// Counts the frames of each second.
    void realTimeCallback(float seconds);
    int FramesInThisSecond() const { return fps; }

private:
    struct TouchInfo {
        glm::vec2 pos{0};
        engine::DateTime time;
    };

    engine::Bytes memstream;
    DataStream stream{memstream};
    engine::DateTime lastSerialization = engine::TheClock().UtcNow();
    std::unordered_map<int64_t, TouchInfo> touchCache;  // by finger, until it is lifted
    int32_t fps = 0;
    float elapsedTime = 0;
};

}  // namespace velmora
