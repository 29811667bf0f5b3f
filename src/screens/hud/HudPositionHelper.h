#pragma once

// Marks an instrument to which rewards fly. While icons are on their way it is lifted onto their layer, above
// whatever menu is open, and it pulses as each arrives.

#include "core/HudPositionType.h"
#include "engine/Object.h"
#include "ui/Highlight.h"
#include "ui/HomePlace.h"

namespace velmora::ui {

class HudPositionHelper : public engine::Component {
public:
    using Type = HudPositionType;

    void Fields(engine::FieldList& f) {
        f.Required("HudType", HudType), f("Highlight", Highlight), f("TargetPosition", TargetPosition);
    }

    engine::vec3 ArrivalPoint() const { return (TargetPosition ? *TargetPosition : Owner()).Position(); }
    /// Back where it was as soon as each change was taken back.
    void ChangeParent(engine::Object& newParent);
    void RestoreOldParent();
    void Pulse(engine::Callback<> callback);

    void OnStart() override;
    void OnDestroy() override;

private:
    Type HudType = Type::CreditsUI;
    engine::Ref<velmora::Highlight> Highlight;
    engine::Ref<engine::Object> TargetPosition;  // inside the instrument

    int lifts = 0;
    HomePlace home;  // while it is lifted
};

}  // namespace velmora::ui
