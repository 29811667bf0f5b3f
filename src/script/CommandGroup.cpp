/*
 * Collects the StateMachines below the group's root and treats them as one: pause, boss damage and
 * kill are passed on to them, and their separate ends are counted into one Completed. OnCreate
 * fills the list, Activate subscribes to the machines and starts them, and onStateMachineCompleted
 * raises the event at the last end. Check, TutorialKeys and GetWeakReferences walk the children
 * themselves, so they don't depend on OnCreate.
 */
#include "script/CommandGroup.h"

#include <algorithm>

#include "core/conditions/ApplicationConditions.h"
#include "core/conditions/PlayerConditions.h"
#include "rules/SectorBalancing.h"
#include "script/StateMachine.h"
#include "script/commands/SetTutorialCmd.h"
#include "script/commands/SpawnCmd.h"
#include "script/commands/SpawnSubCommandGroupCmd.h"

namespace velmora::statemachine {

REGISTER_COMPONENT(CommandGroup);

void CommandGroup::OnCreate() {
    Owner().ForEachInChildren<StateMachine>([&](StateMachine& found) { stateMachines.emplace_back(&found); },
                                            false);
}

int CommandGroup::EnemyCount() const {
    int total = 0;
    for (const auto& stateMachine : stateMachines) total += stateMachine->EnemyCount();
    return total;
}

void CommandGroup::Check(std::vector<std::string>& complaints) const {
    if (Type == CommandGroupType::Tutorial && TutorialKeys().empty())
        complaints.push_back(
            "the lesson sets no tutorial key that its conditions forbid: it would begin again and again");
    // Chests, lessons and blocked groups may come without enemies; default groups and both kinds
    // of boss may not.
    if (Type != CommandGroupType::Default && !IsBoss()) return;
    bool spawns = false;
    Owner().ForEachInChildren<StateMachine>(
        [&](const StateMachine& script) {
            spawns |= !script.CommandList.GetCommands<SpawnCmd>().empty() ||
                      !script.CommandList.GetCommands<SpawnSubCommandGroupCmd>().empty();
        },
        false);  // without inactive ones, which never run
    if (!spawns) complaints.push_back("no enemy comes with this group");
}

std::vector<std::string> CommandGroup::TutorialKeys() const {
    std::vector<std::string> keys;
    Owner().ForEachInChildren<StateMachine>([&](const StateMachine& script) {
        // A condition on the same key counts if it asks for false or is of type TimePassed. One
        // that merely asks for true wouldn't stop a second start.
        for (const auto* command : script.CommandList.GetCommands<SetTutorialCmd>())
            if (AnyCondition<TutorialCondition>(Conditions, [&](const TutorialCondition& asked) {
                    return asked.Key == command->Key &&
                           (asked.Type == TutorialConditionType::TimePassed ||
                            asked.BoolComp == GameConditionBooleanComparator::isFalse);
                }))
                keys.push_back(command->Key);
    });
    return keys;
}

void CommandGroup::Activate() {
    const int total = EnemyCount();
    const double dps = IsBoss() ? balancing::SectorBalancing::Instance().GetBossDPS(BossSector()) : 0;
    for (size_t i = 0; i < stateMachines.size(); ++i) {
        StateMachine& stateMachine = *stateMachines[i];
        // Splits the boss's dps by enemy count: of 200 in total, a machine with 3 of the group's 4
        // enemies gets 150. Without enemies the share is 0, which avoids a division by zero.
        const float share =
            total > 0 ? static_cast<float>(stateMachine.EnemyCount()) / static_cast<float>(total) : 0;
        stateMachine.SetBossGroup(IsBoss(), dps * static_cast<double>(share));
        stateMachine.SetEliteBoss(Type == CommandGroupType::EliteBoss);
        // Subscribed before the start, because a script can end within Activate and its end must
        // be counted.
        stateMachine.Completed.Add<&CommandGroup::onStateMachineCompleted>(this);
        stateMachine.Activate();
    }
}

void CommandGroup::onStateMachineCompleted(StateMachine& stateMachine) {
    // Unsubscribing makes a machine count once per activation. With three machines the third end
    // raises Completed, and Reset sets the count back to 0 for the next use.
    stateMachine.Completed.Remove<&CommandGroup::onStateMachineCompleted>(this);
    if (++completedStateMachineCount == std::ssize(stateMachines)) Completed(*this);
}

void CommandGroup::ReduceEnemyCount(int count) {
    if (count >= EnemyCount()) return;
    // The limit is used up in list order: with 5, 4 and 3 enemies and a limit of 7, the first
    // machine stays as it is and leaves 2, the second is overridden with 2 and the third with 0.
    for (const auto& stateMachine : stateMachines) {
        const int enemies = stateMachine->EnemyCount();
        if (count < enemies) stateMachine->OverrideRepeatCount(count);
        count = std::max(0, count - enemies);
    }
}

std::shared_ptr<engine::Template> CommandGroup::GetNextGroup() const {
    const auto next = std::ranges::find_if(NextGroups, &CommandGroupWithCondition::ConditionMatched);
    return next == NextGroups.end() ? nullptr : next->NextGroup;
}

double CommandGroup::GetBossDamage() const {
    // A machine that returns 0 is passed over, so it doesn't hide a positive value further down
    // the list.
    for (const auto& stateMachine : stateMachines)
        if (const double damage = stateMachine->GetBossDamage(); damage > 0) return damage;
    return 0;
}

void CommandGroup::SetBossDamage(double damage) {
    for (const auto& stateMachine : stateMachines) stateMachine->SetBossDamage(damage);
}

void CommandGroup::MakeInvincible(bool invincible) {
    for (const auto& stateMachine : stateMachines) stateMachine->MakeInvincible(invincible);
}

void CommandGroup::SetPauseMode(bool paused) {
    for (const auto& stateMachine : stateMachines) stateMachine->SetPauseMode(paused);
}

void CommandGroup::Kill() {
    if (stateMachines.empty()) return Completed(*this);  // no StateMachine would raise it
    // The ends arrive through the subscriptions made in Activate. A machine that ended earlier is
    // no longer subscribed, so killing it can't count it twice.
    for (size_t i = 0; i < stateMachines.size(); ++i) stateMachines[i]->Kill();
}

std::vector<AnyWeakReference> CommandGroup::GetWeakReferences() const {
    std::vector<AnyWeakReference> references;
    const auto add = [&](const std::vector<AnyWeakReference>& more) {
        references.insert(references.end(), more.begin(), more.end());
    };
    Owner().ForEachInChildren<StateMachine>(
        [&](const StateMachine& stateMachine) { add(stateMachine.GetWeakReferences()); });
    add(Conditions.GetWeakReferences());
    return references;
}

}  // namespace velmora::statemachine
