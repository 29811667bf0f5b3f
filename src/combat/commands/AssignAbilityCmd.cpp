/*
 * Hands the configured slot and ability to the AbilityManager; an unset Ability arrives there as a
 * null pointer.
 */
#include "combat/commands/AssignAbilityCmd.h"

#include "combat/abilities/AbilityManager.h"
#include "gamedb/TransactionFields.h"

namespace velmora::statemachine {

REGISTER_COMMAND(AssignAbilityCmd);

void AssignAbilityCmd::Apply() { AbilityManager::Instance().AssignAbility(Slot, Ability.get(), kTellNow); }

}  // namespace velmora::statemachine
