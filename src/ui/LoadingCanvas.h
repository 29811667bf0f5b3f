#pragma once

// Covers the screen while the store works on a purchase.

#include "core/scene/OnlyOne.h"
#include "ui/Curtain.h"

namespace velmora {

class LoadingCanvas : public OnlyOne<LoadingCanvas, Curtain> {
public:
    void FadeIn(float duration, engine::Callback<> callback = {}) { Fade(1, duration, std::move(callback)); }
    void FadeOut(float duration, engine::Callback<> callback = {}) { Fade(0, duration, std::move(callback)); }
};

}  // namespace velmora
