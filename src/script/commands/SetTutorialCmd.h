#pragma once

// Saves which lessons the player has seen, as a tutorial key. A script that is killed before this command
// still sets the key; otherwise the lesson would start again and again.

#include "script/StateCmd.h"

namespace velmora::statemachine {

class SetTutorialCmd : public AlwaysCmd<SetTutorialCmd, StateCmdType::SetTutorial> {
public:
    enum class TutorialDataAction : int32_t { Set };
    enum class TutorialDataType : int32_t { Bool, Timestamp };

    void Fields(auto& f) { f(FIELDS(Key, BoolVal, DataAction, DataType)); }

    std::string Key;
    bool BoolVal = false;
    TutorialDataType DataType{};  // Timestamp: the current time
    TutorialDataAction DataAction{};

protected:
    void Apply() override;
};

}  // namespace velmora::statemachine
