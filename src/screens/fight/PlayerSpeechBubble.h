#pragma once

// The speech bubble in which the ship repeats its one sentence: visible for 5 of every 16 seconds of game
// time. Its picture and its text are child objects.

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
    float timeElapsed = 0;  // seconds of game time in this state
    util::Glide alpha;
};

}  // namespace velmora::ui
