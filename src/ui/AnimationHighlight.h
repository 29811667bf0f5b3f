#pragma once

// Plays an animation clip once whenever the highlight is switched, be it on or off.

#include "engine/animation/Animation.h"
#include "ui/Highlight.h"

namespace velmora {

class AnimationHighlight : public Highlight {
public:
    void Fields(engine::FieldList& f) { f(FIELDS(AnimComp, AnimClip)); }

    bool State() const override { return state; }
    void SetHighlight(bool on) override;
    void Pulse(engine::Callback<> callback) override;
    void OnUpdate() override;

    engine::Ref<engine::Animation> AnimComp;
    std::shared_ptr<engine::AnimationClip> AnimClip;

private:
    bool state = false;
};

}  // namespace velmora
