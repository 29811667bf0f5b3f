#pragma once

// Marks a HUD element to which reward icons fly. While icons are on their way, the element is moved to their
// layer, above any open menu. It pulses as each icon arrives.

#include "core/HudPositionType.h"
#include "engine/Object.h"
#include "ui/Highlight.h"
#include "ui/HomePlace.h"

namespace velmora::ui {

class HudPositionHelper : public engine::Component {
public:
    using Type = HudPositionType;

    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(HudType));
        f(FIELDS(Highlight, TargetPosition));
    }

    engine::vec3 ArrivalPoint() const { return (TargetPosition ? *TargetPosition : Owner()).Position(); }
    /// Calls are counted: the element returns when RestoreOldParent has been called as often.
    void ChangeParent(engine::Object& newParent);
    void RestoreOldParent();
    void Pulse(engine::Callback<> callback);

    void OnStart() override;
    void OnDestroy() override;

private:
    Type HudType = Type::CreditsUI;
    engine::Ref<velmora::Highlight> Highlight;
    engine::Ref<engine::Object> TargetPosition;  // a point inside the element

    int lifts = 0;
    HomePlace home;  // the old parent and place, while it is lifted
};

}  // namespace velmora::ui
