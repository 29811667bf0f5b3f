#pragma once

// Fades the screen to black while the scene changes. CanvasFader (ui/CanvasFader.h) implements it; code that
// changes scenes calls it. During a fade, touches are blocked.

#include "engine/Callback.h"

namespace velmora {

class ScreenFader {
public:
    virtual ~ScreenFader() = default;
    static inline engine::Ref<ScreenFader> Current;

    /// Starts from the current opacity, and takes that many seconds. A second fade replaces the first, whose
    /// callback is then never called.
    virtual void FadeToBlack(float duration, engine::Callback<> callback) = 0;
    virtual void FadeToTransparent(float duration, engine::Callback<> callback) = 0;

    // For callers that don't depend on a fader: in a scene without one, the callback is called at once.

    static void ToBlack(float duration, const engine::Callback<>& callback = {}) {
        Current ? Current->FadeToBlack(duration, callback) : callback();
    }
    static void ToTransparent(float duration, const engine::Callback<>& callback = {}) {
        Current ? Current->FadeToTransparent(duration, callback) : callback();
    }
};

}  // namespace velmora
