#pragma once

// A part of a pooled object that isn't always there: the second pair of bolts around a shot, once the gun has
// been raised far enough.
//
//     "Sides": { "ShownWhen": { "Condition": "level(MachineGun) >= 50" }, "LineRenderer": { ... } }

#include "core/conditions/GameConditionList.h"
#include "core/pools/Prefetchable.h"

namespace velmora {

class ShownWhen : public engine::Component, public IPoolingAware {
public:
    void Fields(engine::FieldList& f) { f.Required("Condition", Condition); }

    void onObjectReleased(engine::Object&) override {}
    /// Asked each time the object leaves its pool.
    void Reset() override { Owner().SetActive(Condition.Evaluate()); }

    GameConditionList Condition;
};

}  // namespace velmora
