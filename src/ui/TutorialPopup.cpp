#include "ui/TutorialPopup.h"

#include "core/Phase.h"
#include "engine/World.h"

using engine::Callback;

namespace velmora {

REGISTER_COMPONENT(TutorialPopup, Phase::Interface);

void TutorialPopup::OnCreate() {
    WhenTapped<&TutorialPopup::OnTap>(ClickCatcher, this);
    if (MainText) MainText->IteratorEnded += Callback<>::Of<&TutorialPopup::OnTextEnded>(this);
}

void TutorialPopup::Reset() {
    Dialog::Reset();
    animEndedCallback = {};
    timeElapsed = 0;
    config = std::make_shared<Config>();
}

void TutorialPopup::onObjectReleased(engine::Object& released) {
    Dialog::onObjectReleased(released);
    TutorialManager::Instance().RemoveWaiTForButonCallback(TutorialId,
                                                           Callback<>::Of<&TutorialPopup::OnTap>(this));
}

void TutorialPopup::Init(const ScreenConfigPtr& opened) {
    ScreenOf::Init(opened);
    if (!WaitForButton) return;
    if (ClickCatcher) ClickCatcher->Owner().SetActive(false);
    TutorialManager::Instance().WaitForTutorialButton(TutorialId,
                                                      Callback<>::Of<&TutorialPopup::OnTap>(this));
}

void TutorialPopup::PlayFade(const std::shared_ptr<engine::AnimationClip>& clip, Callback<> callback) {
    auto* animation = Get<engine::Animation>();
    if (!animation || !clip) return callback();
    animEndedCallback = std::move(callback);
    animation->Play(clip);
}

void TutorialPopup::OnUpdate() {
    timeElapsed += engine::World::Current().FrameTime();
    if (animEndedCallback && !Get<engine::Animation>()->IsPlaying()) CallOnce(animEndedCallback);
}

void TutorialPopup::OnTap() {
    // Whoever was tapping in the fight hasn't read a word yet.
    constexpr float soonest = 0.75f;
    if (!WaitForButton && timeElapsed < soonest) return;
    CallOnce(config->ClickCallback);
}

void TutorialPopup::OnBackKey() {
    if (!WaitForButton && ClickCatcher) OnTap();
}

void TutorialPopup::OnTextEnded() {
    if (ContinueText) ContinueText->SetHighlight(true);
}

}  // namespace velmora
