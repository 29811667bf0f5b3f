#pragma once

// Shows new players that tapping does something, when they haven't touched the screen for a while.

#include "core/scene/OnlyOne.h"

namespace velmora {

class TouchTutorial : public OnlyOne<TouchTutorial> {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(Container)); }

    static void NotifyTouch();
    static void SetSuspended(bool on);

    void OnStart() override { Hide(); }
    void OnUpdate() override;

    engine::Ref<engine::Object> Container;  // the hint

private:
    void Hide();
    bool IsWelcome();

    float elapsedTime = 0;
    bool suspended = false;
};

}  // namespace velmora
