#pragma once

// The black curtain before which scenes change. It belongs to the interface, but those who change the scene
// draw it. While it moves, nothing can be touched.

#include "engine/Callback.h"

namespace velmora {

class ScreenFader {
public:
    virtual ~ScreenFader() = default;
    static inline engine::Ref<ScreenFader> Current;

    /// From where the curtain is now, in that many seconds. A second fade takes over from the first, whose
    /// callback is then never called.
    virtual void FadeToBlack(float duration, engine::Callback<> callback) = 0;
    virtual void FadeToTransparent(float duration, engine::Callback<> callback) = 0;

    // For whom it doesn't matter whether there is a curtain: without one it has arrived at once.

    static void ToBlack(float duration, const engine::Callback<>& callback = {}) {
        Current ? Current->FadeToBlack(duration, callback) : callback();
    }
    static void ToTransparent(float duration, const engine::Callback<>& callback = {}) {
        Current ? Current->FadeToTransparent(duration, callback) : callback();
    }
};

}  // namespace velmora
