#pragma once

// Plays clips as a simple state machine: a trigger, such as "open", begins the state with that trigger. The
// first state begins with each activation, unless a trigger was set before.
//
//     "Animator": { "States": [
//         { "Trigger": "init", "Clip": "chests/Waiting" },
//         { "Trigger": "open", "Clip": "chests/Open", "Then": "init" } ] }

#include "engine/animation/ClipPlayer.h"

namespace engine {

struct AnimatorState {
    std::string trigger;
    std::shared_ptr<AnimationClip> clip;
    std::string then;  // the trigger that follows the clip's end
    void Fields(FieldList& f);
};

class Animator final : public ClipPlayer {
public:
    void Fields(FieldList& f) { f("States", states); }
    void OnLoaded();

    /// Begins the state with this trigger. A trigger without a state does nothing.
    void SetTrigger(std::string_view trigger);

private:
    void StartByItself() override;
    void OnClipEnd() override;

    std::vector<AnimatorState> states;
};

}  // namespace engine
