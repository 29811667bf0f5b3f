#pragma once

// Objects that are active only while some conditions are true, such as a text about a running promotion, and
// others that are active at all other times. The conditions are checked when the component appears, not in
// every frame.

#include "core/conditions/GameConditionList.h"
#include "ui/TimeAware.h"

namespace velmora::ui {

class PromoAwareGameObject : public TimeAwareObjects {
public:
    void Fields(engine::FieldList& f) {
        TimeAwareObjects::Fields(f);
        f(FIELDS(conditions));
    }

private:
    bool IsNow() const override { return conditions.Evaluate(); }

    GameConditionList conditions;
};

}  // namespace velmora::ui
