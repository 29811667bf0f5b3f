#pragma once

// Makes a finger on the screen a shot in the fight. What lies under buttons belongs to the interface; a tap
// anywhere else collects a chest that flies there and sends missiles at the nearest enemy.

#include <string>

#include "core/scene/CachedCamera.h"
#include "core/scene/OnlyOne.h"
#include "engine/Callback.h"
#include "engine/input/Input.h"
#include "engine/ui/Button.h"

namespace velmora::ui {

class TouchController : public OnlyOne<TouchController> {
public:
    /// Scripts keep the player from firing. Buttons still answer.
    void IgnoreTouches() { ignoreTouches = true; }
    void EnableTouches() { ignoreTouches = false; }
    /// As if the player had tapped there.
    void MonkeyTouch(engine::vec2 pixel) { Tap(pixel); }

    // For whoever studies how players find their way. Places count from (0, 0) to (1, 1).
    static inline engine::Event<int64_t, engine::vec2> TapDown, TapUp;  // with the finger
    static inline engine::Event<const std::string&, engine::vec2> UIClicked;

    void OnActivate() override;
    void OnUpdate() override;

private:
    engine::vec2 ToViewport(engine::vec2 pixel);
    void OnClicked(engine::Button& button);
    void Tap(engine::vec2 pixel);

    bool ignoreTouches = false;
    util::CachedCamera cam;
};

}  // namespace velmora::ui
