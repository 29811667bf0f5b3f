#pragma once

// Turns taps into shots in the fight. Touches on buttons are left to the interface. A tap anywhere else
// collects the flying chest at that point, if there is one, and fires missiles at the nearest enemy.

#include <string>

#include "core/scene/CachedCamera.h"
#include "core/scene/OnlyOne.h"
#include "engine/Callback.h"
#include "engine/input/Input.h"
#include "engine/ui/Button.h"

namespace velmora::ui {

class TouchController : public OnlyOne<TouchController> {
public:
    /// For scripts: the player can't fire meanwhile, but buttons still work.
    void IgnoreTouches() { ignoreTouches = true; }
    void EnableTouches() { ignoreTouches = false; }
    /// As if the player had tapped there.
    void MonkeyTouch(engine::vec2 pixel) { Tap(pixel); }

    // For usage statistics and the like. Positions are viewport coordinates from (0, 0) to (1, 1).
    static inline engine::Event<int64_t, engine::vec2> TapDown, TapUp;  // with the finger's id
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
