#pragma once

// Objects that are there only while some conditions hold, such as a word about a running promotion, and
// others for all other times. They look when they appear, not all the time.

#include "core/conditions/GameConditionList.h"
#include "ui/TimeAware.h"

namespace velmora::ui {

class PromoAwareGameObject : public TimeAwareObjects {
public:
    void Fields(engine::FieldList& f) {
        TimeAwareObjects::Fields(f);
        f("conditions", conditions);
    }

private:
    bool IsNow() const override { return conditions.Evaluate(); }

    GameConditionList conditions;
};

}  // namespace velmora::ui
