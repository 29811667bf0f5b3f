#pragma once

// Shows its object only while a condition holds: for example a shot's second pair of bolts, once the gun has
// been upgraded far enough.
//
//     "Sides": { "ShownWhen": { "Condition": "level(MachineGun) >= 50" }, "LineRenderer": { ... } }

#include "core/conditions/GameConditionList.h"
#include "core/pools/Prefetchable.h"

namespace velmora {

class ShownWhen : public engine::Component, public IPoolingAware {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(Condition)); }

    void onObjectReleased(engine::Object&) override {}
    /// The condition is evaluated only when the object leaves its pool.
    void Reset() override { Owner().SetActive(Condition.Evaluate()); }

    GameConditionList Condition;
};

}  // namespace velmora
