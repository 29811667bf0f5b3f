#include "ui/TutorialPopup.h"

#include <algorithm>

#include "core/Phase.h"
#include "engine/World.h"
#include "rules/TutorialManager.h"
#include "ui/ScreenController.h"

using engine::Callback;

namespace velmora {

REGISTER_COMPONENT(TutorialPopup, Phase::Interface);

namespace {

/// Whether a menu or a question covers the fight. The notice of an award doesn't count.
bool IsFightCovered() {
    const auto* menus = ScreenController::MenuInstance();
    const auto* questions = ScreenController::UiFxOverlayInstance();
    return (menus && menus->ScreenCount() + menus->OverlayCount() > 0) ||
           (questions && dynamic_cast<const Dialog*>(questions->CurrentScreen()));
}

}  // namespace

const TutorialPopup* TutorialPopup::AwaitingButton() {
    const auto* lessons = velmora::ScreenController::TutorialInstance();
    const auto* lesson = lessons ? dynamic_cast<const TutorialPopup*>(lessons->CurrentScreen()) : nullptr;
    return lesson && lesson->WaitForButton ? lesson : nullptr;
}

void TutorialPopup::OnCreate() {
    WhenTapped<&TutorialPopup::OnTap>(ClickCatcher, this);
    if (MainText) MainText->IteratorEnded.Add<&TutorialPopup::OnTextEnded>(this);
}

void TutorialPopup::Reset() {
    // A message that lets all touches through doesn't handle the back key either.
    if (WaitForButton || ClickCatcher) Dialog::Reset();
    animEndedCallback = {};
    isAside = false;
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
    // The first frame with the message can take long, which must not count as time to read it.
    constexpr float longest = 0.25f;
    timeElapsed += std::min(engine::World::Current().FrameTime(), longest);
    if (MakesWay) MakesWay->SetActive(!IsFightCovered());
    // Not during a fade: its clip would make the message visible again.
    if (WaitForButton && !animEndedCallback) StepAside(TutorialAwareUI::IsCovered(TutorialId));
    if (animEndedCallback && !Get<engine::Animation>()->IsPlaying()) CallOnce(animEndedCallback);
}

void TutorialPopup::StepAside(bool on) {
    if (std::exchange(isAside, on) == on) return;
    ListenForBackKey(!on);
    if (auto* group = Get<engine::AlphaGroup>()) group->SetAlpha(on ? 0 : 1);
}

void TutorialPopup::OnTap() {
    // Ignore early taps: a player who was tapping in the fight hasn't read the message yet.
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
