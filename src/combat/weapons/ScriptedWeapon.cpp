#include "combat/weapons/ScriptedWeapon.h"

#include "script/commands/WaitCmd.h"

using velmora::statemachine::MiniStateMachine;

namespace velmora {

void ScriptedWeapon::StartScript(bool withGunsBelow) {
    // Kept before the gun is bound to it: that may switch on all guns of the object, this one included.
    const auto run = stateMachine = MiniStateMachine::Create(Script().Clone());
    run->CommandCompleted += engine::Callback<MiniStateMachine&>::Of<&ScriptedWeapon::OnScriptEnded>(this);
    run->Context().SetGameObject(Owner(), true, withGunsBelow);
    run->Activate();
}

void ScriptedWeapon::OnScriptEnded(MiniStateMachine& ended) {
    if (&ended != stateMachine.get()) return;  // one that was dropped while it ran
    stateMachine = nullptr;
    StateMachineCompleted();
}

void ScriptedWeapon::OnUpdate() {
    if (stateMachine) stateMachine->Update(TimeManager::DeltaTime(ScriptClock()));
}

void ScriptedWeapon::onObjectReleased(engine::Object& released) {
    Weapon::onObjectReleased(released);
    stateMachine = nullptr;
}

float ScriptedWeapon::ScriptSeconds() const {
    float seconds = 0;
    for (const auto* wait : Script().GetCommands<statemachine::WaitCmd>()) seconds += wait->Duration;
    return seconds;
}

}  // namespace velmora
