#pragma once

// Darkens everything but the one control that the player should tap. While a menu covers that control,
// nothing is darkened.

#include <optional>

#include "core/easing/Easing.h"
#include "core/pools/Prefetchable.h"
#include "core/scene/OnlyOne.h"
#include "engine/ui/AlphaGroup.h"

namespace velmora {

class TutorialGrayOut : public OnlyOne<TutorialGrayOut>, public IPoolingAware {
public:
    using Needs = engine::AlphaGroup;
    enum class State { Off, FadeIn, On, FadeOut };

    void Fields(engine::FieldList& f) { f.Required(FIELDS(Content, Top, Left, Right, Bottom, Center)); }

    /// The control's tutorial id, and the margins around it that stay bright, in canvas units.
    void SetObjectId(const std::string& id, float topMargin, float leftMargin, float rightMargin,
                     float bottomMargin);
    void FadeIn();
    void FadeOut();
    State GetState() const { return state; }

    void OnCreate() override;
    void OnUpdate() override;
    void Reset() override;
    void onObjectReleased(engine::Object&) override {}

    engine::Ref<engine::Rectangle> Content;                   // lies over the control
    engine::Ref<engine::Rectangle> Top, Left, Right, Bottom;  // the dark panels around it
    engine::Ref<engine::Rectangle> Center;                    // its frame

private:
    void Fade(State next, float alpha, float duration);
    void PlaceOverTarget();

    State state = State::Off;
    std::string UI_ID;
    float top = 0, left = 0, right = 0, bottom = 0;
    std::optional<util::ValueEasing> easing;
};

}  // namespace velmora
