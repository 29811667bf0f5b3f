/*
 * Picks one of three texts by the failure reason and closes on the button or the back key.
 */
#include "screens/shops/PurchaseFailedScreen.h"

namespace velmora::ui {

REGISTER_COMPONENT(PurchaseFailedScreen);

void PurchaseFailedScreen::OnCreate() { WhenTapped<&PurchaseFailedScreen::onButtonClicked>(Button, this); }

void PurchaseFailedScreen::Init(const ScreenConfigPtr& given) {
    ScreenOf::Init(given);
    const bool isCancelled = config->Reason == PurchaseFailureReason::UserCancelled;
    const bool isPending = config->Reason == PurchaseFailureReason::ExistingPurchasePending;
    UserCanencelledText->Owner().SetActive(isCancelled);
    PendingText->Owner().SetActive(isPending);
    // Covers every reason without a text of its own, so exactly one of the three is visible. The
    // number is set even while this text is hidden.
    ErrorText->Owner().SetActive(!isCancelled && !isPending);
    ErrorText->SetText(static_cast<int>(config->Reason));
}

}  // namespace velmora::ui
