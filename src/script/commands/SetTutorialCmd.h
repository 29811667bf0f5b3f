#pragma once

// Saves which lessons the player has seen, as a tutorial key. A script that is killed before this command
// still sets the key; otherwise the lesson would start again and again.

#include "script/StateCmd.h"

namespace velmora::statemachine {

class SetTutorialCmd : public StateCmd<SetTutorialCmd, StateCmdType::SetTutorial> {
public:
    enum class TutorialDataAction : int32_t { Set };
    enum class TutorialDataType : int32_t { Bool, Timestamp };

    void Fields(auto& f) { f(FIELDS(Key, BoolVal, DataAction, DataType)); }
    void OnEnter() override;
    void OnKill() override { SetKey(); }

    std::string Key;
    bool BoolVal = false;
    TutorialDataType DataType{};  // Timestamp: the current time
    TutorialDataAction DataAction{};

private:
    void SetKey() const;
};

}  // namespace velmora::statemachine
