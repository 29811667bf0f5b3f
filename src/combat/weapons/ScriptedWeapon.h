#pragma once

// A gun whose firing is a script of its own: take aim, wait, fire, from the start again. A script that runs
// out silences the gun until somebody switches it on again.

#include <memory>

#include "combat/weapons/Weapon.h"
#include "core/time/TimeManager.h"
#include "script/MiniStateMachine.h"
#include "script/StateCmdList.h"

namespace velmora {

class ScriptedWeapon : public Weapon {
public:
    /// The script has run out.
    engine::Event<> StateMachineCompleted;

    void DeactivateWeapon() override { stateMachine = nullptr; }

    void OnUpdate() override;
    void onObjectReleased(engine::Object& released) override;

protected:
    virtual const statemachine::StateCmdList& Script() const = 0;
    virtual TimeManager::Clock ScriptClock() const = 0;
    bool IsRunning() const { return stateMachine != nullptr; }
    /// From its beginning, also when it is running. Guns below this one can be switched on with it.
    void StartScript(bool withGunsBelow);
    /// All that the script waits in one pass.
    float ScriptSeconds() const;

private:
    void OnScriptEnded(statemachine::MiniStateMachine&);

    std::shared_ptr<statemachine::MiniStateMachine> stateMachine;
};

}  // namespace velmora
