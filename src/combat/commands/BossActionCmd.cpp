/*
 * Carries out one action on one or more bosses, and checks that a gun named in a script exists.
 * OnEnter chooses between the script's own enemy and the bosses in BossContext, passes them to
 * Apply and finishes in the same call. FindFault looks for the same Identifier in the templates
 * that the script spawns.
 */
#include "combat/commands/BossActionCmd.h"

#include "combat/enemies/BossContext.h"
#include "combat/weapons/Weapon.h"
#include "script/StateCmdList.h"
#include "script/StateMachineContext.h"
#include "script/commands/SpawnCmd.h"

namespace velmora::statemachine {

REGISTER_COMMAND(BossActionCmd);

void BossActionCmd::OnEnter() {
    if (auto* own = context->Get<Enemy>()) {
        Apply(*own);
    } else {
        const auto bosses = BossContext::Instance().Bosses();  // a copy: an action may remove a boss
        for (const auto& boss : bosses)
            if (boss) Apply(*boss);
    }
    Finished();
}

void BossActionCmd::Apply(Enemy& boss) const {
    // Switches every gun found with this Identifier, so several guns can share a name and act
    // together. If none matches, nothing happens.
    const auto switchGuns = [&](bool on) {
        for (Weapon* gun : boss.Owner().GetAllInChildren<Weapon>(false))
            if (gun->Identifier == Identifier) on ? gun->ActivateWeapon() : gun->DeactivateWeapon();
    };
    switch (ActionType) {
        case BossActionType::ActivateShield:
            return boss.ActivateShield();
        case BossActionType::DeactivateShield:
            return boss.DeactivateShield();
        case BossActionType::ActivateWeapon:
            return switchGuns(true);
        case BossActionType::DeactivateWeapon:
            return switchGuns(false);
        case BossActionType::MarkNotTargetable:
            return boss.SetPlayerTargetable(false);
        case BossActionType::MarkTargetable:
            return boss.SetPlayerTargetable(true);
    }
}

std::string BossActionCmd::FindFault(const StateCmdList& script) const {
    const auto ships = script.GetCommands<SpawnCmd>();
    const bool isAboutGuns =
        ActionType == BossActionType::ActivateWeapon || ActionType == BossActionType::DeactivateWeapon;
    if (!isAboutGuns || ships.empty()) return {};  // another script may spawn the boss
    for (const SpawnCmd* ship : ships) {
        const auto boss = ship->PrefabReference.Get();
        if (!boss) continue;  // already reported for the SpawnCmd
        // One match in one of the spawned ships is enough: if the first has no such gun but the
        // second does, no fault is returned.
        for (const Weapon* gun : boss->Root().GetAllInChildren<Weapon>(true))
            if (gun->Identifier == Identifier) return {};
    }
    return "the boss has no gun \"" + Identifier + "\"";
}

// Names a gun only for ActivateWeapon; every other action, DeactivateWeapon included, gives an
// empty string.
std::string BossActionCmd::ArmedWeapon() const {
    return ActionType == BossActionType::ActivateWeapon ? Identifier : std::string();
}

}  // namespace velmora::statemachine
