/*
 * Copies an ability's picture, name and description from its configuration to the card; a gain
 * with other data changes nothing. SendIcons reuses the picture set here, so Fill has to come
 * first.
 */
#include "screens/rewards/BossRewardUnlockAbilityFX.h"

#include "core/Phase.h"
#include "core/config/ship/PlayerShipAbilityConfig.h"

namespace velmora::ui {

REGISTER_COMPONENT(BossRewardUnlockAbilityFX, Phase::Interface);

void BossRewardUnlockAbilityFX::Fill(const Gain& gain) {
    const auto* ability = std::get_if<const PlayerShipAbilityConfig*>(&gain.Extra);
    if (!ability) return;
    ItemImage->SetSprite((*ability)->Image);
    ItemName->SetText((*ability)->Name.LocalizedText());
    ItemDescription->SetText((*ability)->Description.LocalizedText());
}

}  // namespace velmora::ui
