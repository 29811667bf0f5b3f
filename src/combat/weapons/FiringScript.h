#pragma once

// Runs the script by which a gun fires: aim, wait, fire, and jump back to the start. When a script ends, its
// gun stops firing until it is activated again.

#include <memory>

#include "script/MiniStateMachine.h"
#include "script/StateCmdList.h"

namespace velmora {

class FiringScript {
public:
    virtual ~FiringScript() = default;

    /// The script has ended by itself.
    engine::Event<> StateMachineCompleted;

protected:
    bool IsFiring() const { return stateMachine != nullptr; }
    /// Starts the script from the beginning, even if it is running already. withGunsBelow also activates the
    /// guns on the gun's child objects.
    void StartFiring(engine::Object& gun, const statemachine::StateCmdList& commands, bool withGunsBelow);
    void StopFiring();
    void KeepFiring(float seconds);
    /// The duration of one pass of the script: the sum of its Wait commands.
    static float SecondsOf(const statemachine::StateCmdList& commands);

private:
    void OnScriptEnded(statemachine::MiniStateMachine&);

    std::shared_ptr<statemachine::MiniStateMachine> stateMachine;
};

}  // namespace velmora
