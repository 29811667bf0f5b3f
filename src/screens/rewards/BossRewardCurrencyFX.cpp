/*
 * Registers the four cards that name a counter; their shared base, which can't be built without
 * one, isn't registered.
 */
#include "screens/rewards/BossRewardCurrencyFX.h"

#include "core/Phase.h"

namespace velmora::ui {

REGISTER_COMPONENT(BossRewardCrystalsFX, Phase::Interface);
REGISTER_COMPONENT(BossRewardDarkMatterFX, Phase::Interface);
REGISTER_COMPONENT(BossRewardCreditsFX, Phase::Interface);
REGISTER_COMPONENT(BossRewardScrapFX, Phase::Interface);

}  // namespace velmora::ui
