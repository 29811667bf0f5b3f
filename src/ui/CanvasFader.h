#pragma once

// The black curtain between two scenes, and between the player's death and a new attempt.

#include "core/scene/OnlyOne.h"
#include "core/scene/ScreenFader.h"
#include "ui/Curtain.h"

namespace velmora {

class CanvasFader : public OnlyOne<CanvasFader, Curtain, ScreenFader> {
public:
    /// Touches are blocked while it fades; once it is black they go through again. With a duration of 0 the
    /// next frame is black.
    void FadeToBlack(float duration, engine::Callback<> callback = {}) override;
    void FadeToTransparent(float duration, engine::Callback<> callback = {}) override;

private:
    void BlockTouches(bool on);
    void OnFadeEnded() override { BlockTouches(false); }
};

}  // namespace velmora
