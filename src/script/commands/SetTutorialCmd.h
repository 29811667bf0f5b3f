#pragma once

// Remembers for good what the player has been shown. A script that is killed before has shown it all the
// same, or it would begin anew again and again.

#include "script/StateCmd.h"

namespace velmora::statemachine {

class SetTutorialCmd : public StateCmd<SetTutorialCmd, StateCmdType::SetTutorial> {
public:
    enum class TutorialDataAction : int32_t { Set };
    enum class TutorialDataType : int32_t { Bool, Timestamp };

    void Fields(auto& f) {
        f("Key", Key), f("BoolVal", BoolVal);
        f("DataAction", DataAction), f("DataType", DataType);
    }
    void OnEnter() override;
    void OnKill() override { SetKey(); }

    std::string Key;
    bool BoolVal = false;
    TutorialDataType DataType{};  // Timestamp: now
    TutorialDataAction DataAction{};

private:
    void SetKey() const;
};

}  // namespace velmora::statemachine
