/*
 * Switches the touch block on, then starts the fade towards opaque or transparent; the base class
 * calls OnFadeEnded at the end, which lifts the block.
 */
#include "ui/CanvasFader.h"

#include "core/Phase.h"

namespace velmora {

REGISTER_COMPONENT(CanvasFader, Phase::Interface);

void CanvasFader::FadeToBlack(float duration, engine::Callback<> callback) {
    BlockTouches(true);
    Fade(1, duration, std::move(callback));
}

void CanvasFader::FadeToTransparent(float duration, engine::Callback<> callback) {
    BlockTouches(true);
    Fade(0, duration, std::move(callback));
}

void CanvasFader::BlockTouches(bool on) {
    canvasGroup->BlocksTouches = on;
    canvasGroup->Interactable = on;
}

}  // namespace velmora
