#pragma once

// A closed box with a ship part in it, to be opened by a tap.

#include <functional>

#include "core/config/ship/ShipPartConfig.h"
#include "core/pools/Prefetchable.h"
#include "engine/animation/Animation.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace velmora::ui {

class ShipPartRewardBoxUI : public engine::Component, public IPoolingAware {
public:
    using Needs = engine::Animation;

    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(FadeInAnim, ShowAnim, FadeOutAnim, Button, Image, Description));
    }
    engine::Event<> Opened, FadedOut;

    /// The action runs when the player opens the box.
    void SetShipPart(const ShipPartConfig& part, std::function<void()> action);
    void FadeIn();
    void FadeOut() { Play(State::FadeOut, FadeOutAnim); }

    void OnActivate() override { Listen<&ShipPartRewardBoxUI::OnClick>(Button->Clicked); }
    void OnUpdate() override;
    void Reset() override { state = State::None; }
    void onObjectReleased(engine::Object&) override { Opened.Clear(), FadedOut.Clear(); }

private:
    enum class State { None, FadeIn, WaitForClick, Show, WaitForClose, FadeOut };

    void OnClick();
    void Play(State next, const std::shared_ptr<engine::AnimationClip>& clip);

    std::shared_ptr<engine::AnimationClip> FadeInAnim, ShowAnim, FadeOutAnim;
    engine::Ref<engine::Button> Button;
    engine::Ref<engine::Image> Image;
    engine::Ref<engine::Text> Description;
    State state = State::None;
    const ShipPartConfig* shipPartConfig = nullptr;  // from the configuration, which is never unloaded
    std::function<void()> transaction;
};

}  // namespace velmora::ui
