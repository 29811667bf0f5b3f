/*
 * Fills the places from the config, then runs a small state machine on the end of its clips: fade
 * in, loop until a tap, fade the places out in turn, close. Init must have set the config before a
 * tap or an update can use it. OnUpdate does the steps that follow a clip, while OnTap starts the
 * first fade-out itself.
 */
#include "screens/rewards/MultiRewardFX.h"

#include <algorithm>

#include "core/Phase.h"
#include "core/assets/AssetCache.h"
#include "core/config/items/ItemConfig.h"
#include "core/config/ship/ShipPartConfig.h"
#include "core/texts/GameUtil.h"
#include "engine/Numbers.h"
#include "rules/ItemManager.h"
#include "rules/WalletManager.h"
#include "screens/hud/HudParticleManager.h"

namespace velmora::ui {

REGISTER_COMPONENT(MultiRewardFX, Phase::Interface);

/// The flying icons look like the reward.
void MultiRewardConfig::Add(const Reward& reward) {
    const ItemConfig* looks = ItemManager::Instance().GetConfigFor(reward);
    if (!looks) return;
    const auto* part = reward.If<const ShipPartConfig*>();
    // A ship part shows its own icon, other rewards the image of their item. The announcement
    // waits until the icons leave, so the lambda keeps its own copy of the reward.
    AddReward(part ? AssetCache::Instance().LoadSync((*part)->PartIcon) : looks->Image, reward.Amount,
              looks->HudParticle, looks->HudParticleTarget, true,
              [reward] { WalletManager::Instance().Announce(reward); });
}

void MultiRewardFX::Init(const ScreenConfigPtr& given) {
    ScreenOf::Init(given);
    for (size_t i = 0; i < ItemPlaceHolder.size(); ++i) {
        const RewardUIDefinition& slot = ItemPlaceHolder[i];
        const auto* reward = config->Get(i);
        // Places beyond the last reward are blanked, as they may still show an earlier one.
        slot.Count->SetText(reward ? util::GameUtil::DoubleToFormatedString(reward->amount) : "");
        for (const auto& image : {slot.Image, slot.Highlight}) {
            image->Owner().SetActive(reward != nullptr);
            if (reward) image->SetSprite(reward->sprite);
        }
    }
    AnimationComp->Play(FadeInClip);
    state = State::FadeIn;
}

void MultiRewardFX::OnTap() {
    // Taps during the fades are ignored; otherwise one could start the sequence again at place 0
    // and send its reward twice.
    if (state != State::Loop) return;
    state = State::FadeOut;
    fadeOutIdx = 0;
    FadeOutSlot();
}

void MultiRewardFX::FadeOutSlot() {
    // An empty place sends nothing, but its clip still plays.
    if (const auto* reward = config->Get(fadeOutIdx)) SendReward(ItemPlaceHolder[fadeOutIdx], *reward);
    AnimationComp->Play(FadeOutClips[fadeOutIdx]);
}

void MultiRewardFX::SendReward(const RewardUIDefinition& slot,
                               const MultiRewardConfig::RewardConfig& reward) {
    if (auto* icons = HudParticleManager::Instance())
        icons->SpawnParticles(reward.HudIcon, slot.Image->Owner().Position(),
                              engine::ToInteger<int>(std::min(10.0, reward.amount)), reward.IconTarget,
                              reward.overrideHudIcon ? reward.sprite : nullptr, {});
    if (reward.transaction) reward.transaction();
}

void MultiRewardFX::OnUpdate() {
    if (AnimationComp->IsPlaying()) return;
    if (state == State::FadeIn) {
        AnimationComp->Play(LoopClip);
        state = State::Loop;
    } else if (state == State::FadeOut) {
        // With three places and three clips the index goes from 0 to 1 and 2; at 3 the dialog
        // closes. The smaller size wins, so neither vector is read past its end.
        if (++fadeOutIdx < std::min(ItemPlaceHolder.size(), FadeOutClips.size())) return FadeOutSlot();
        state = State::None;
        CallOnce(config->ClosedCallback);
    }
}

}  // namespace velmora::ui
