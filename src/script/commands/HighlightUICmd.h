#pragma once

// Highlights a control, or ends its highlight.

#include "script/StateCmd.h"

namespace velmora::statemachine {

class HighlightUICmd : public AlwaysCmd<HighlightUICmd, StateCmdType::HighlightUI, 2> {
public:
    void Fields(auto& f) {
        f(FIELDS(ButtonName, Highlight));
        if (f.Version() >= 2) f(FIELDS(DisableOnClick));
    }

    std::string ButtonName;
    bool Highlight = false;
    bool DisableOnClick = false;  // the first tap ends it

protected:
    void Apply() override;
};

}  // namespace velmora::statemachine
