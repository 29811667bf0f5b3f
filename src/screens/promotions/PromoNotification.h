#pragma once

// A notification in the HUD that a promotion is running. A tap opens the list of all promotions, or this
// promotion's own screen.

#include "core/easing/Glide.h"
#include "core/pools/Prefetchable.h"
#include "engine/ui/AlphaGroup.h"
#include "engine/ui/Button.h"
#include "screens/promotions/PromoBanner.h"

namespace velmora::ui {

class PromoNotification : public PromoBanner, public IPoolingAware {
public:
    enum class Target : int32_t { PromoScreen, FullScreen };
    enum class State : int32_t { Off, FadeIn, Visible, FadeOut };

    void Fields(engine::FieldList& f) {
        PromoBanner::Fields(f);
        f.Required(FIELDS(Button, Canvas));
        f(FIELDS(TargetType));
    }
    void FadeIn();
    void FadeOut();
    State FadeState() const { return state; }

    void OnCreate() override;
    void OnUpdate() override;
    void Reset() override;
    void onObjectReleased(engine::Object&) override {}

private:
    void onBuyButton();
    void Fade(State fading, float to);
    void OnFaded() { state = state == State::FadeIn ? State::Visible : State::Off; }

    engine::Ref<engine::Button> Button;
    Target TargetType = Target::PromoScreen;
    engine::Ref<engine::AlphaGroup> Canvas;
    State state = State::Off;
    util::Glide alpha;
};

}  // namespace velmora::ui
