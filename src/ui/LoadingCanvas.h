#pragma once

// Covers the screen while the store works on a purchase.

#include "ui/Curtain.h"

namespace velmora {

class LoadingCanvas : public Curtain {
public:
    /// None before the first scene has brought it.
    static LoadingCanvas* Instance() { return static_cast<LoadingCanvas*>(instance.Get()); }

    void FadeIn(float duration, engine::Callback<> callback = {}) { Fade(1, duration, std::move(callback)); }
    void FadeOut(float duration, engine::Callback<> callback = {}) { Fade(0, duration, std::move(callback)); }

    void OnCreate() override { BecomeInstance(instance); }

private:
    static inline engine::Ref<Curtain> instance;
};

}  // namespace velmora
