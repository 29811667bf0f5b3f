/*
 * Plays three clips in turn: fade-in, loop, fade-out. OnUpdate moves on when a clip has ended,
 * except that leaving the loop takes a tap; after the fade-out it reports the end through the
 * config's callback.
 */
#include "screens/shops/PremiumPurchaseScreen.h"

#include <utility>

#include "core/Phase.h"
#include "core/texts/GameUtil.h"

namespace velmora::ui {

REGISTER_COMPONENT(PremiumPurchaseScreen, Phase::Interface);

void PremiumPurchaseScreen::OnCreate() {
    ClickCatcher->Clicked.Add<&PremiumPurchaseScreen::onButtonClicked>(this);
}

void PremiumPurchaseScreen::Init(const ScreenConfigPtr& given) {
    ScreenOf::Init(given);
    ItemAmount->SetText(util::GameUtil::DoubleToText(config->Amount));
}

void PremiumPurchaseScreen::Show(bool) { Play(States::FadeIn, StartClip); }

void PremiumPurchaseScreen::onButtonClicked() {
    // Taps during the fades are ignored, so the fade-out can't be started twice.
    if (state == States::Loop) Play(States::FadeOut, EndClip);
}

void PremiumPurchaseScreen::Play(States next, const std::shared_ptr<engine::AnimationClip>& clip) {
    state = next;
    Get<engine::Animation>()->Play(clip);
}

void PremiumPurchaseScreen::OnUpdate() {
    if (Get<engine::Animation>()->IsPlaying()) return;
    if (state == States::FadeIn) return Play(States::Loop, LoopClip);
    // Takes the callback out of the config before calling it. The state stays at FadeOut, and a
    // later frame would otherwise call it again.
    if (state == States::FadeOut) std::exchange(config->EndedCallback, {})();
}

}  // namespace velmora::ui
