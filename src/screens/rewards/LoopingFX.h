#pragma once

// An effect that fades in, loops until it is told to fade out, and ends: the card of a reward, or the
// background behind all cards. The screen that shows it listens to its states and starts it, and later calls
// TriggerFadeOut:
//
//     Listen<&PremiumRewardScreen::onFxStateChanged>(card->StateChanged);
//     card->StartFx(false);

#include "core/pools/Prefetchable.h"
#include "engine/animation/Animation.h"

namespace velmora::ui {

enum class LoopingFXState : int32_t { FadeIn, Loop, FadeOut, Ended, Destroy };

class LoopingFX : public engine::Component, public IPoolingAware {
public:
    using Needs = engine::Animation;

    void Fields(engine::FieldList& f) { f.Required(FIELDS(FadeInAnim, LoopAnim, FadeOutAnim)); }

    engine::Event<LoopingFX&> StateChanged;
    LoopingFXState State() const { return state; }
    virtual void StartFx(bool fastMode) = 0;
    virtual void TriggerFadeOut() = 0;
    virtual void SetFastForwardMode() {}

    void Reset() override { state = LoopingFXState::Ended; }
    /// Removes the listeners of the screen that has shown it.
    void onObjectReleased(engine::Object&) override { StateChanged.Clear(); }
    void OnUpdate() override;

protected:
    static constexpr float kFast = 3;

    virtual void OnFadedIn() = 0;
    virtual void OnFadedOut() = 0;
    void playAnimation(const std::shared_ptr<engine::AnimationClip>& clip, float speed);
    void Report(LoopingFXState newState) {
        state = newState;
        StateChanged(*this);
    }

    std::shared_ptr<engine::AnimationClip> FadeInAnim, LoopAnim, FadeOutAnim;
    LoopingFXState state = LoopingFXState::Ended;
};

}  // namespace velmora::ui
