/*
 * Fills cards that describe an item: the texts come from its configuration, the number from the
 * gain.
 */
#include "screens/rewards/BossRewardItemCards.h"

#include <algorithm>

#include "core/Phase.h"
#include "core/config/items/ItemConfig.h"
#include "engine/Numbers.h"

namespace velmora::ui {

REGISTER_COMPONENT(BossRewardMedKitFX, Phase::Interface);
REGISTER_COMPONENT(BossRewardMissileStormFX, Phase::Interface);

void BossRewardMedKitFX::SetItem(const ItemConfig& item, double count, PremiumRewardConfig::Action action) {
    // The gain carries no extra data, since Fill needs just the amount; the texts are set directly
    // below.
    Show({count, std::move(action), {}});
    ItemName->SetText(item.Name.LocalizedText());
    ItemDescription->SetText(item.Description.LocalizedText());
}

void BossRewardMissileStormFX::Fill(const Gain& gain) {
    BossRewardMedKitFX::Fill(gain);
    // Limited before the conversion: 3 pieces send 3 icons, 500 send 20.
    itemCount = engine::ToInteger<int>(std::min(20.0, gain.Amount));
}

}  // namespace velmora::ui
