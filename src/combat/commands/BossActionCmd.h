#pragma once

// Changes what a boss can do: his shield, his guns by their names, whether he can be aimed at. In a script
// that moves no ship of its own it means all bosses of the fight.

#include "script/ScriptedObject.h"
#include "script/StateCmd.h"

namespace velmora {
class Enemy;
}

namespace velmora::statemachine {

class BossActionCmd : public ContextCmd<BossActionCmd, StateCmdType::BossAction>, public IArmsWeapon {
public:
    enum class BossActionType : int32_t {
        ActivateShield,
        DeactivateShield,
        ActivateWeapon,
        DeactivateWeapon,
        MarkNotTargetable,
        MarkTargetable
    };

    void Fields(auto& f) { f("ActionType", ActionType), f("Identifier", Identifier); }
    void OnEnter() override;
    std::string ArmedWeapon() const override;
    std::string FindFault(const StateCmdList& script) const override;

    BossActionType ActionType{};
    std::string Identifier;  // of the guns

private:
    void Apply(Enemy& boss) const;
};

}  // namespace velmora::statemachine
