/*
 * Reads the gain's amount as seconds and shows it as a time span, if the card has a text for it.
 */
#include "screens/rewards/BossRewardGenericSpeedupFX.h"

#include "core/Phase.h"
#include "core/texts/GameUtil.h"

namespace velmora::ui {

REGISTER_COMPONENT(BossRewardGenericSpeedupFX, Phase::Interface);

void BossRewardGenericSpeedupFX::Fill(const Gain& gain) {
    if (Text) Text->SetText(util::GameUtil::TimeSpanToString(engine::TimeSpan::FromSeconds(gain.Amount)));
}

}  // namespace velmora::ui
