#pragma once

// Darkens the whole screen except one control, so that the player finds it: first "Set", then "FadeIn", and
// at the end "FadeOut". A script that is killed in between fades the darkness out as well, since it would
// block all taps.

#include "script/StateCmd.h"

namespace velmora::statemachine {

class GrayOutCmd : public StateCmd<GrayOutCmd, StateCmdType::GrayOut> {
public:
    enum class GrayOutCmdType : int32_t { FadeIn, FadeOut, Set };

    void Fields(auto& f) { f(FIELDS(Action, ObjectId, top, left, right, bottom)); }
    void OnEnter() override;
    void OnKill() override;

    GrayOutCmdType Action{};
    std::string ObjectId;                            // the control's tutorial id
    float top = 0, left = 0, right = 0, bottom = 0;  // canvas units around it that stay bright
};

}  // namespace velmora::statemachine
