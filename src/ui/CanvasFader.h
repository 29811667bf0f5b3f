#pragma once

// The black curtain between two scenes, and between the player's death and a new attempt.

#include "core/scene/ScreenFader.h"
#include "ui/Curtain.h"

namespace velmora {

class CanvasFader : public Curtain, public ScreenFader {
public:
    /// None before the first scene has brought it.
    static CanvasFader* Instance() { return static_cast<CanvasFader*>(instance.Get()); }

    /// Touches are blocked while it fades; once it is black they go through again. Without a duration the
    /// next frame is black.
    void FadeToBlack(float duration, engine::Callback<> callback = {}) override;
    void FadeToTransparent(float duration, engine::Callback<> callback = {}) override;

    void OnCreate() override;

private:
    void SetTouchable(bool on);
    void OnFadeEnded() override { SetTouchable(false); }

    static inline engine::Ref<Curtain> instance;
};

}  // namespace velmora
