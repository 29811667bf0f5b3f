#pragma once

// Shows new players that tapping does something, when they haven't touched the screen for a while.

#include "engine/Object.h"

namespace velmora {

class TouchTutorial : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f.Required("Container", Container); }

    /// The player has touched the screen.
    static void NotifyTouch();
    static void SetSuspended(bool on);

    void OnCreate() override;
    void OnStart() override { Hide(); }
    void OnUpdate() override;

    engine::Ref<engine::Object> Container;  // the hint

private:
    void Hide();
    bool IsWelcome();

    float elapsedTime = 0;
    bool suspended = false;
    static inline engine::Ref<TouchTutorial> instance;
};

}  // namespace velmora
