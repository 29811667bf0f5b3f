/*
 * Hands one set of mineral counts from the screen to its three tiers and on to the minerals, whose
 * counts are added up on the way back so that a tier can hide itself. Take goes down the same path
 * again to send the icons, with the counts that Show has stored, so Show has to come first.
 * OnUpdate then waits for the clip to stop and fires the callback.
 */
#include "screens/rewards/ChestRewardSumaryScreen.h"

#include <algorithm>
#include <utility>

#include "core/Phase.h"
#include "core/config/items/ItemConfig.h"
#include "rules/ItemManager.h"
#include "screens/hud/HudParticleManager.h"

namespace velmora::ui {

REGISTER_COMPONENT(ChestRewardMineralUI);
REGISTER_COMPONENT(ChestRewardSumaryTierUI);
REGISTER_COMPONENT(ChestRewardSumaryScreen, Phase::Interface);

int ChestRewardMineralUI::Show(const MineralCounts& rewards) {
    count = rewards.Get(Type);
    CountLabel->SetText(std::to_string(count));
    if (const ItemConfig* item = ItemManager::Instance().GetConfigByType(Type)) {
        Image->SetSprite(item->Image);
        NameLabel->SetText(item->Name.LocalizedText());
    }
    return count;
}

void ChestRewardMineralUI::SendIcons() const {
    // Caps the icons, not the reward: a count of 3 sends 3 icons, a count of 200 sends 5.
    constexpr int most = 5;
    const ItemConfig* item = ItemManager::Instance().GetConfigByType(Type);
    if (auto* icons = HudParticleManager::Instance(); icons && item)
        icons->SpawnParticles(item->HudParticle, Image->Owner().Position(), std::min(most, count),
                              item->HudParticleTarget, item->Image, {});
}

void ChestRewardSumaryTierUI::Show(const MineralCounts& rewards) {
    int sum = 0;
    for (const auto& mineral : minerals) sum += mineral->Show(rewards);
    Owner().SetActive(sum > 0);
}

void ChestRewardSumaryScreen::Show(bool) {
    closeTimer = false;
    // Goes back to the first pose of the clip, which an earlier Take has played to its end.
    Animation->Sample(AnimationClip, 0);
    TakeButton->SetInteractable(true);
    for (const auto& tier : tiers) tier->Show(config->Rewards);
}

void ChestRewardSumaryScreen::Take() {
    // The back key gets here even when the button is disabled, so the flag must stop a second
    // take.
    if (std::exchange(closeTimer, true)) return;
    TakeButton->SetInteractable(false);
    for (const auto& tier : tiers) tier->SendIcons();
    Animation->Play(AnimationClip);
}

void ChestRewardSumaryScreen::OnUpdate() {
    if (!closeTimer || Animation->IsPlaying()) return;
    CallOnce(config->ClosedCallback);
}

}  // namespace velmora::ui
