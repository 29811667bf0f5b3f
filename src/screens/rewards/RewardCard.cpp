/*
 * Takes a card from its fade-in to its release, and books the gain at the moment the fade-out
 * begins. Show must come before StartFx, as it stores the transaction and fills the card.
 */
#include "screens/rewards/RewardCard.h"

#include <utility>

#include "core/texts/GameUtil.h"
#include "screens/hud/HudParticleManager.h"

namespace velmora::ui {

void RewardCard::Reset() {
    LoopingFX::Reset();
    fastForwardMode = false;
}

void RewardCard::Show(const Gain& gain) {
    transaction = gain.Transaction;
    Fill(gain);
}

void RewardCard::StartFx(bool) {
    state = LoopingFXState::FadeIn;
    playAnimation(FadeInAnim, Speed());
}

void RewardCard::OnFadedIn() {
    state = LoopingFXState::Loop;
    // A card sped up during its fade-in skips the wait: it reports no Loop and books its gain at
    // once.
    if (fastForwardMode) return TriggerFadeOut();
    playAnimation(LoopAnim, 1);
    Report(LoopingFXState::Loop);
}

void RewardCard::TriggerFadeOut() {
    // Emptied before it runs, so a second fade-out can't book the gain again.
    if (const auto take = std::exchange(transaction, nullptr)) take();
    state = LoopingFXState::FadeOut;
    playAnimation(FadeOutAnim, Speed());
    SendIcons();
    Report(LoopingFXState::FadeOut);
}

void RewardCard::OnFadedOut() {
    Report(LoopingFXState::Ended);
    // Ended lets the screen put the card on its waiting list and start the next one; Destroy then
    // allows the release.
    Report(LoopingFXState::Destroy);
}

void RewardCard::SetFastForwardMode() {
    if (std::exchange(fastForwardMode, true)) return;
    Get<engine::Animation>()->SetSpeed(kFast);
}

void RewardCard::Fly(const std::shared_ptr<engine::Template>& icon, int count, HudPositionType target,
                     std::shared_ptr<engine::Sprite> picture) const {
    if (auto* icons = HudParticleManager::Instance())
        icons->SpawnParticles(icon, Owner().Position(), count, target, std::move(picture), {});
}

std::string RewardCard::NumberText(double amount) { return util::GameUtil::DoubleToFormatedString(amount); }

}  // namespace velmora::ui
