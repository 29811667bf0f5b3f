#pragma once

// Jumps to a label if its condition holds; otherwise the script goes on with the next command:
//
//     { "Jump": { "JumpLabel": "again", "Condition": "variable(left) > 0" } }

#include "core/conditions/GameConditionList.h"
#include "script/StateCmd.h"

namespace velmora::statemachine {

class JumpCmd : public StateCmd<JumpCmd, StateCmdType::Jump>, public IHasWeakReference {
public:
    void Fields(auto& f) { f(FIELDS(JumpLabel, Condition)); }

    void OnEnter() override;
    std::string FindFault(const StateCmdList& script) const override;
    std::vector<AnyWeakReference> GetWeakReferences() const override {
        return Condition->GetWeakReferences();
    }

    std::string JumpLabel;
    /// Shared by all copies of the command.
    std::shared_ptr<GameConditionList> Condition = std::make_shared<GameConditionList>();
};

}  // namespace velmora::statemachine
