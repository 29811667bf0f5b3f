#pragma once

// Goes on at a label, if its condition holds; else with the next command:
//
//     { "Jump": { "JumpLabel": "again", "Condition": "variable(left) > 0" } }

#include "core/conditions/GameConditionList.h"
#include "script/StateCmd.h"

namespace velmora::statemachine {

class JumpCmd : public ContextCmd<JumpCmd, StateCmdType::Jump>, public IHasWeakReference {
public:
    void Fields(auto& f) { f("JumpLabel", JumpLabel), f("Condition", Condition); }

    void OnEnter() override;
    std::string FindFault(const StateCmdList& script) const override;
    std::vector<AnyWeakReference> GetWeakReferences() const override {
        return Condition->GetWeakReferences();
    }

    std::string JumpLabel;
    /// All copies of the script ask the same one.
    std::shared_ptr<GameConditionList> Condition = std::make_shared<GameConditionList>();
};

}  // namespace velmora::statemachine
