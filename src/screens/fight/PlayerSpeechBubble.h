#pragma once

// The ship says its one sentence, again and again: for 5 seconds of every 16 that the game runs. Its picture
// and its text are the objects below it.

#include "core/easing/Glide.h"
#include "engine/ui/AlphaGroup.h"

namespace velmora::ui {

class PlayerSpeechBubble : public engine::Component {
public:
    using Needs = engine::AlphaGroup;
    enum class State { Wait, FadeIn, Show, FadeOut };

    void OnCreate() override;
    void OnUpdate() override;

private:
    void Fade(State during, float to, util::SplineEasing curve);
    void OnFaded();

    State state = State::Wait;
    float timeElapsed = 0;  // of game time, in this state
    util::Glide alpha;
};

}  // namespace velmora::ui
