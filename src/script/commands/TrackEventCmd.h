#pragma once

// Reports the player's progress in a lesson to the game's analytics, which show where players give up.

#include "script/StateCmd.h"

namespace velmora::statemachine {

class TrackEventCmd : public StateCmd<TrackEventCmd, StateCmdType::TrackEvent> {
public:
    enum class TrackEventType : int32_t { Tutorial };

    static inline engine::Event<const std::string&> TutorialEvent;

    void Fields(auto& f) { f(FIELDS(EventData, EventType)); }
    void OnEnter() override;

    std::string EventData;
    TrackEventType EventType{};
};

}  // namespace velmora::statemachine
