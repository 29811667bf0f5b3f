#pragma once

// Here the game would tell how a player finds their way, as a stream of UBEvents. Players haven't agreed to
// be watched that closely: nothing is recorded and nothing sent.

#include <string>

namespace velmora::UserBehaviourTracker {

inline void TrackSessionStart(const std::string& /*context*/) {}
inline void TrackSessionEnd() {}

}  // namespace velmora::UserBehaviourTracker
