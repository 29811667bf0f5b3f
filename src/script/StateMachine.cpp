/*
 * Starts the copies of one script, updates them and reports when all have ended. Activate builds
 * each copy with MakeCopy, which passes on the boss settings, so SetBossGroup and SetEliteBoss
 * must be called before it. Afterwards onCommandCompleted counts the copies that end and raises
 * Completed after the last one.
 */
#include "script/StateMachine.h"

#include "core/Phase.h"
#include "script/ScriptedObject.h"
#include "script/commands/SpawnCmd.h"
#include "script/commands/WaitCmd.h"

namespace velmora::statemachine {

REGISTER_COMPONENT(StateMachine, Phase::Level);

int StateMachine::getRepeatCount() const {
    // An override counts even when Repeat is off, and 0 makes Activate complete at once.
    if (overrideRepeatCount >= 0) return overrideRepeatCount;
    return Repeat ? RepeatCount : 1;
}

int StateMachine::EnemyCount() const {
    return CommandList.GetCommands<SpawnCmd>().empty() ? 0 : getRepeatCount();
}

void StateMachine::Activate() {
    const int count = getRepeatCount();
    if (count == 0 || wasKilled) return Completed(*this);
    // Create all copies before the first one runs, since its script may kill all of them.
    for (int i = 0; i < count; ++i) {
        stateMachines.push_back(MakeCopy(i, count));
        stateMachines.back()->CommandCompleted.Add<&StateMachine::onCommandCompleted>(this);
    }
    // A run can end within this call, and a handler of Completed may call Reset, which empties the
    // list. An index checked against size() copes with that, while iterators would dangle.
    for (size_t i = 0; i < stateMachines.size(); ++i) stateMachines[i]->Activate(&Owner());
}

std::shared_ptr<MiniStateMachine> StateMachine::MakeCopy(int index, int count) const {
    std::vector<std::unique_ptr<IStateCmd>> commands = CommandList.Clone();
    if (index > 0) {
        auto wait = std::make_unique<WaitCmd>();
        // With a RepeatDelay of 0.5, the fourth copy has index 3 and waits 1.5 seconds. Jumps look
        // for labels, so a script that loops doesn't repeat this wait.
        wait->Duration = RepeatDelay * static_cast<float>(index);
        commands.insert(commands.begin(), std::move(wait));
    }
    auto copy = MiniStateMachine::Create(std::move(commands));

    // A dps of 300 and 6 copies give each copy 50. Activate returns early on a count of 0, so this
    // never divides by it.
    copy->Context().SetBossGroup(isBossGroup, bossDPS / count, ArmedWeapons());
    copy->Context().SetEliteBoss(isEliteBoss);
    return copy;
}

std::set<std::string> StateMachine::ArmedWeapons() const {
    std::set<std::string> weapons;
    for (const auto* command : CommandList.GetCommands<IArmsWeapon>())
        if (std::string weapon = command->ArmedWeapon(); !weapon.empty()) weapons.insert(std::move(weapon));
    return weapons;
}

void StateMachine::Check(std::vector<std::string>& complaints) const {
    if (Repeat && RepeatCount <= 0) complaints.push_back("\"Repeat\" needs a \"RepeatCount\" above 0");
    // The rule below concerns only scripts that activate a weapon by name.
    if (ArmedWeapons().empty()) return;
    for (const SpawnCmd* spawn : CommandList.GetCommands<SpawnCmd>())
        if (spawn->ActivateWeapons)
            complaints.push_back(
                "what switches its guns on by name must Spawn with \"ActivateWeapons\": false, or they all "
                "fire from the start");
}

void StateMachine::onCommandCompleted(MiniStateMachine& copy) {
    copy.CommandCompleted.Remove<&StateMachine::onCommandCompleted>(this);
    // The size is final here, because all copies exist before the first one runs. Otherwise a
    // first copy that ends at once would make 1 of 1 and raise Completed too early.
    if (++completedMiniStateMachiens == static_cast<int>(stateMachines.size())) Completed(*this);
}

void StateMachine::OnUpdate() {
    if (paused) return;
    const float deltaTime = TimeManager::DeltaTime(TimeSource);
    for (size_t i = 0; i < stateMachines.size(); ++i) stateMachines[i]->Update(deltaTime);
}

void StateMachine::SetBossGroup(bool isBoss, double dps) {
    isBossGroup = isBoss;
    bossDPS = isBoss ? dps : 0;
}

namespace {

IScriptedBody* BossBody(MiniStateMachine& copy) {
    return copy.Context().IsBossGroup() ? copy.Context().Get<IScriptedBody>() : nullptr;
}

}  // namespace

double StateMachine::GetBossDamage() const {
    for (const auto& copy : stateMachines)
        if (const IScriptedBody* body = BossBody(*copy)) return body->ReceivedDamage();
    return 0;
}

void StateMachine::SetBossDamage(double damage) {
    // Each boss gets the full value, while GetBossDamage reads only the first one.
    for (const auto& copy : stateMachines)
        if (IScriptedBody* body = BossBody(*copy)) body->SetDamage(damage);
}

void StateMachine::MakeInvincible(bool invincible) {
    for (size_t i = 0; i < stateMachines.size(); ++i) stateMachines[i]->MakeInvincible(invincible);
}

void StateMachine::Kill() {
    // Makes a later Activate complete without running anything. Copies already made but not yet
    // activated are ended below as well.
    wasKilled = true;
    for (size_t i = 0; i < stateMachines.size(); ++i) stateMachines[i]->Kill();
}

void StateMachine::Reset() {
    // Drops the copies without raising Completed. The pause, the repeat override and the boss
    // settings stay as they are.
    stateMachines.clear();
    completedMiniStateMachiens = 0;
    wasKilled = false;
}

}  // namespace velmora::statemachine
