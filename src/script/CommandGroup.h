#pragma once

// One authored piece of a flight: a wave of enemies, a boss, a chest that flies by, a lesson of the tutorial.
// It stands on the root of its template and says what the group is for and when it may be chosen.

#include "core/conditions/GameConditionList.h"
#include "engine/Component.h"

namespace velmora::statemachine {

class CommandGroup : public engine::Component {
public:
    enum class CommandGroupType : int32_t {
        Default = 0,
        Boss = 1,
        Tutorial = 2,
        Blocked = 3,
        GoldChest = 4,
        SilverChest = 5,
        EliteBoss = 6
    };

    void Fields(engine::FieldList& f) {
        f("Type", Type);
        f("Conditions", Conditions);
    }

    CommandGroupType Type = CommandGroupType::Default;
    GameConditionList Conditions;
};

}  // namespace velmora::statemachine
