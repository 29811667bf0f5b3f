#pragma once

// Plays a clip once, whichever way it is switched.

#include "engine/animation/Animation.h"
#include "ui/Highlight.h"

namespace velmora {

class AnimationHighlight : public Highlight {
public:
    void Fields(engine::FieldList& f) {
        f("AnimComp", AnimComp);
        f("AnimClip", AnimClip);
    }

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
