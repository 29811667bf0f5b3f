#pragma once

// Changes a variable of the run, a number that the script's conditions can use: "variable(left) > 0".

#include "script/StateCmd.h"

namespace velmora::statemachine {

class ContextVariableCmd : public StateCmd<ContextVariableCmd, StateCmdType::ContextVariable> {
public:
    enum class ContextVariableAction : int32_t { Set, Add, Subtract };

    void Fields(auto& f) { f(FIELDS(VariableName, Action, Value)); }
    void OnEnter() override;

    std::string VariableName;
    ContextVariableAction Action{};
    double Value = 0;

private:
    void Change();
};

}  // namespace velmora::statemachine
