/*
 * Plays the background's clips and reports Loop and Ended, the two states its screen acts on; the
 * starts of both fades are set silently, and the loop keeps normal speed even in fast mode.
 */
#include "screens/rewards/PurchaseSucceededFX.h"

#include "core/Phase.h"

namespace velmora::ui {

REGISTER_COMPONENT(PurchaseSucceededFX, Phase::Interface);
REGISTER_COMPONENT(BossDefeatedFX, Phase::Interface);

void PurchaseSucceededFX::StartFx(bool fast) {
    fastMode = fast;
    state = LoopingFXState::FadeIn;
    playAnimation(FadeInAnim, fastMode ? kFast : 1);
}

void PurchaseSucceededFX::OnFadedIn() {
    playAnimation(LoopAnim, 1);
    Report(LoopingFXState::Loop);
}

void PurchaseSucceededFX::TriggerFadeOut() {
    state = LoopingFXState::FadeOut;
    playAnimation(FadeOutAnim, fastMode ? kFast : 1);
}

}  // namespace velmora::ui
