/*
 * Limits tracking to dimensions below 2, drains the event buffer into text and counts frames
 * between one-second marks.
 */
#include "online/tracking/UserBehaviourTracker.h"

#include <cmath>
#include <utility>

#include "engine/Digests.h"
#include "rules/GameProgressManager.h"

namespace velmora {

bool UserBehaviourTracker::ShouldTrack() const { return GameProgressManager::Instance().Dimension() < 2; }

std::string UserBehaviourTracker::serializeStream() { return engine::Base64(std::exchange(memstream, {})); }

void UserBehaviourTracker::realTimeCallback(float seconds) {
    ++fps;
    elapsedTime += seconds;
    if (elapsedTime <= 1) return;
    // A sum of 1.25 leaves 0.25, and exactly 2.0 leaves 1.0.
    elapsedTime -= std::ceil(elapsedTime) - 1;  // keeps the rest, up to one second
    fps = 0;
}

}  // namespace velmora
