#pragma once

// Waits for so many seconds of the run's time, or for ever.

#include "script/StateCmd.h"

namespace velmora::statemachine {

class WaitCmd : public StateCmd<WaitCmd, StateCmdType::Wait> {
public:
    void Fields(auto& f) { f(FIELDS(Duration, Infinite)); }

    void OnEnter() override { elapsedTime = 0; }
    void OnUpdate(float deltaTime) override;
    void Deserialize(SerializableData& record) override;

    float Duration = 0;
    bool Infinite = false;

private:
    float elapsedTime = 0;
};

}  // namespace velmora::statemachine
