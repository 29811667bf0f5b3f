#pragma once

// A picture over the whole screen that fades in and out in real time, also while the game is paused. It stays
// when the scene changes.

#include "core/easing/Glide.h"
#include "engine/ui/AlphaGroup.h"

namespace velmora {

class Curtain : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(canvasGroup)); }

    /// True from the start of any fade until the curtain is invisible.
    bool IsBlocking() const { return canvasGroup->Owner().IsActiveSelf(); }

    void OnCreate() override;
    void OnUpdate() override;

protected:
    /// Takes over from a fade that still runs, whose callback is dropped.
    void Fade(float alpha, float duration, engine::Callback<> callback);
    virtual void OnFadeEnded() {}

    engine::Ref<engine::AlphaGroup> canvasGroup;

private:
    void EndFade();

    util::Glide alpha;
};

}  // namespace velmora
