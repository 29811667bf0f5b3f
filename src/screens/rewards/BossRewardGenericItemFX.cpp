/*
 * Shows how many pieces were won and sends the item's picture flying. Fill sets the count for
 * every gain, but replaces the picture and the particle only if the gain carries event point data;
 * otherwise those from the fields stay.
 */
#include "screens/rewards/BossRewardGenericItemFX.h"

#include <algorithm>

#include "core/Phase.h"
#include "engine/Numbers.h"
#include "rules/ItemManager.h"

namespace velmora::ui {

REGISTER_COMPONENT(BossRewardGenericItemFX, Phase::Interface);

void BossRewardGenericItemFX::Fill(const Gain& gain) {
    SetCount(gain.Amount);
    const auto* special = std::get_if<PremiumRewardConfig::EPExtraData>(&gain.Extra);
    if (!special) return;
    // The type's picture goes first, so that the reward's own image can replace it. If there is
    // none, SetItemImage ignores the null and the first one stays.
    SetItemType(special->EPItemType);
    SetItemImage(special->RewardImage);
    if (special->Particle) Particle = special->Particle;
}

void BossRewardGenericItemFX::SetCount(double count) {
    if (ItemCount) ItemCount->SetText(NumberText(count));
    // Limited while still a double, so that a huge count can't overflow the int: 5 stays 5, 1e12
    // becomes 20.
    ParticleCount = engine::ToInteger<int>(std::min(20.0, count));
}

void BossRewardGenericItemFX::SetItemImage(const std::shared_ptr<engine::Sprite>& picture) {
    if (!picture) return;
    for (const auto& image : {ItemImage, FlashImage, Flash2Image})
        if (image) image->SetSprite(picture);
}

void BossRewardGenericItemFX::SetItemType(ConsumableItemType type) {
    SetItemImage(ItemManager::Instance().PictureOf(type));
}

void BossRewardGenericItemFX::SendIcons() {
    Fly(Particle, ParticleCount, ParticleTarget, ItemImage->GetSprite());
}

}  // namespace velmora::ui
