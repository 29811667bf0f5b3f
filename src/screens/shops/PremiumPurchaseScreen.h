#pragma once

// Shows an amount of crystals in an animation of its own, between two phases of a fight. It repeats until the
// player taps.

#include "engine/animation/Animation.h"
#include "engine/ui/Button.h"
#include "level/TransitionConfigs.h"
#include "ui/LocalizableText.h"

namespace velmora::ui {

class PremiumPurchaseScreen : public ScreenOf<PremiumPurchaseConfig> {
public:
    enum class States : int32_t { FadeIn, Loop, FadeOut };

    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(StartClip, LoopClip, EndClip, ItemAmount, ClickCatcher));
    }
    void Init(const ScreenConfigPtr& given) override;
    void Show(bool firstTime) override;
    void OnCreate() override;
    void OnUpdate() override;

private:
    void onButtonClicked();
    void Play(States next, const std::shared_ptr<engine::AnimationClip>& clip);

    std::shared_ptr<engine::AnimationClip> StartClip, LoopClip, EndClip;
    engine::Ref<LocalizableText> ItemAmount;
    engine::Ref<engine::Button> ClickCatcher;
    States state = States::FadeIn;
};

}  // namespace velmora::ui
