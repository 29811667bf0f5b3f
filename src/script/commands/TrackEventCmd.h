#pragma once

// Tells how far a player has come in a lesson, for whoever studies where players get lost.

#include "script/StateCmd.h"

namespace velmora::statemachine {

class TrackEventCmd : public StateCmd<TrackEventCmd, StateCmdType::TrackEvent> {
public:
    enum class TrackEventType : int32_t { Tutorial };

    static inline engine::Event<const std::string&> TutorialEvent;

    void Fields(auto& f) { f("EventData", EventData), f("EventType", EventType); }
    void OnEnter() override;

    std::string EventData;
    TrackEventType EventType{};
};

}  // namespace velmora::statemachine
