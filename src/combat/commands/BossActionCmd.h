#pragma once

// Switches a boss's shield or its guns with a given identifier on or off, or lets the player's guns aim at it
// or not. In a script without an enemy of its own, the command applies to all bosses of the fight.

#include "script/ScriptedObject.h"
#include "script/StateCmd.h"

namespace velmora {
class Enemy;
}

namespace velmora::statemachine {

class BossActionCmd : public StateCmd<BossActionCmd, StateCmdType::BossAction>, public IArmsWeapon {
public:
    enum class BossActionType : int32_t {
        ActivateShield,
        DeactivateShield,
        ActivateWeapon,
        DeactivateWeapon,
        MarkNotTargetable,
        MarkTargetable
    };

    void Fields(auto& f) { f(FIELDS(ActionType, Identifier)); }
    void OnEnter() override;
    std::string ArmedWeapon() const override;
    std::string FindFault(const StateCmdList& script) const override;

    BossActionType ActionType{};
    std::string Identifier;  // the guns' Weapon::Identifier

private:
    void Apply(Enemy& boss) const;
};

}  // namespace velmora::statemachine
