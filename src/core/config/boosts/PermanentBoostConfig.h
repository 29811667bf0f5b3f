#pragma once

// A boost that dark matter buys and that stays, also through dimension jumps.

#include "core/BoostTypes.h"
#include "core/balancing/BalancingFormula.h"
#include "core/conditions/GameConditionList.h"
#include "engine/Record.h"

namespace velmora {

class PermanentBoostConfig : public engine::Record {
public:
    void Fields(engine::FieldList& f);

    GameConditionList Conditions;  // when the shop may offer it
    BoostType Type{};
    balancing::BalancingFormula Value;  // by level
    balancing::BalancingFormula Cost;   // by level, in dark matter
    float Chance = 0;                   // not used: the shop chooses its offers by price
};

}  // namespace velmora
