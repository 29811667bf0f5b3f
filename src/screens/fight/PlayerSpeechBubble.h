#pragma once

// What the ship has to say, every now and then. Its lines take turns, as far as they fit; when none does, or
// while a lesson speaks, it keeps silent.
//
//     "Lines": [{ "Text": "@guide.talkRich", "Conditions": "affordable(MachineGun, 10)" }]

#include "core/conditions/GameConditionList.h"
#include "core/easing/Glide.h"
#include "core/texts/LocalizableTextProperty.h"
#include "engine/ui/AlphaGroup.h"
#include "engine/ui/Text.h"

namespace velmora::ui {

class PlayerSpeechBubble : public engine::Component {
public:
    using Needs = engine::AlphaGroup;
    enum class State { Wait, FadeIn, Show, FadeOut };
    struct Line {
        LocalizableTextProperty Text;
        GameConditionList Conditions;
        float Pause = 900;  // seconds before it is said again
        double notBefore = 0;
        void Fields(auto& f) { f("Text", Text), f("Conditions", Conditions), f("Pause", Pause); }
    };

    void Fields(engine::FieldList& f) { f("Label", Label), f("Lines", Lines); }

    void OnCreate() override;
    void OnUpdate() override;

    engine::Ref<engine::Text> Label;  // without one, the bubble always shows the same
    std::vector<Line> Lines;

private:
    bool FindWords();
    void Fade(State during, float to, util::SplineEasing curve);
    void OnFaded();

    State state = State::Wait;
    size_t nextLine = 0;
    double age = 0;         // of game time, too
    float timeElapsed = 0;  // of game time, in this state
    util::Glide alpha;
};

}  // namespace velmora::ui
