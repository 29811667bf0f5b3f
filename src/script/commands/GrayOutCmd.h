#pragma once

// Darkens all but one control, so that nobody has to look for it: first "Set", then "FadeIn", and at the end
// "FadeOut". A script that is killed between them leaves no darkness behind, which would catch all taps.

#include "script/StateCmd.h"

namespace velmora::statemachine {

class GrayOutCmd : public StateCmd<GrayOutCmd, StateCmdType::GrayOut> {
public:
    enum class GrayOutCmdType : int32_t { FadeIn, FadeOut, Set };

    void Fields(auto& f) {
        f("Action", Action), f("ObjectId", ObjectId);
        f("top", top), f("left", left), f("right", right), f("bottom", bottom);
    }
    void OnEnter() override;
    void OnKill() override;

    GrayOutCmdType Action{};
    std::string ObjectId;                            // the control's tutorial id
    float top = 0, left = 0, right = 0, bottom = 0;  // the room around it that stays bright
};

}  // namespace velmora::statemachine
