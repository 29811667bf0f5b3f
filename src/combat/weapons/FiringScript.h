#pragma once

// The script by which a gun fires: take aim, wait, fire, and again from the start. One that runs out silences
// its gun until somebody switches it on again.

#include <memory>

#include "script/MiniStateMachine.h"
#include "script/StateCmdList.h"

namespace velmora {

class FiringScript {
public:
    virtual ~FiringScript() = default;

    /// The script has run out.
    engine::Event<> StateMachineCompleted;

protected:
    bool IsFiring() const { return stateMachine != nullptr; }
    /// From the beginning, also when it is running. Guns below this one can be switched on with it.
    void StartFiring(engine::Object& gun, const statemachine::StateCmdList& commands, bool withGunsBelow);
    void StopFiring();
    void KeepFiring(float seconds);
    /// All that the script waits in one pass.
    static float SecondsOf(const statemachine::StateCmdList& commands);

private:
    void OnScriptEnded(statemachine::MiniStateMachine&);

    std::shared_ptr<statemachine::MiniStateMachine> stateMachine;
};

}  // namespace velmora
