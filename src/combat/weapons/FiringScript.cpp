#include "combat/weapons/FiringScript.h"

#include "script/commands/WaitCmd.h"

using velmora::statemachine::MiniStateMachine;

namespace velmora {

void FiringScript::StartFiring(engine::Object& gun, const statemachine::StateCmdList& commands,
                               bool withGunsBelow) {
    StopFiring();
    // SetGameObject can activate all guns on the object, including this one. stateMachine must be set by
    // then, so that ActivateWeapon doesn't start a second run.
    const auto run = stateMachine = MiniStateMachine::Create(commands.Clone());
    run->Context().SetGameObject(gun, true, withGunsBelow);
    run->CommandCompleted.Add<&FiringScript::OnScriptEnded>(this);
    run->Activate();
}

void FiringScript::StopFiring() {
    if (stateMachine) stateMachine->CommandCompleted.Clear();
    stateMachine = nullptr;
}

void FiringScript::OnScriptEnded(MiniStateMachine&) {
    StopFiring();
    StateMachineCompleted();
}

void FiringScript::KeepFiring(float seconds) {
    if (const auto run = stateMachine) run->Update(seconds);
}

float FiringScript::SecondsOf(const statemachine::StateCmdList& commands) {
    float seconds = 0;
    for (const auto* wait : commands.GetCommands<statemachine::WaitCmd>()) seconds += wait->Duration;
    return seconds;
}

}  // namespace velmora
