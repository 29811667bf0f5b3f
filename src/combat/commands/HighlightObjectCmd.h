#pragma once

// Puts a ring around an enemy or a chest, which follows it, or takes that ring away. A script has one ring: a
// second one takes the place of the first.

#include "engine/Template.h"
#include "script/StateCmd.h"

namespace velmora::statemachine {

class HighlightObjectCmd : public AlwaysCmd<HighlightObjectCmd, StateCmdType::HighlightObject> {
public:
    void Fields(auto& f) { f(FIELDS(Marker, TargetName, Highlight)); }

    std::shared_ptr<engine::Template> Marker;
    std::string TargetName;  // of the enemy's or the chest's object
    bool Highlight = false;

protected:
    void Apply() override;

private:
    void RemoveMarker();
};

}  // namespace velmora::statemachine
