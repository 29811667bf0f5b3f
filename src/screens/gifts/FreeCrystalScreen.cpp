/*
 * Offers WalletManager's free gift for an advertisement and reports through ClosedCallback: true
 * after a watched one, false from the close button. The small counter reads the remaining offers
 * anew on each update.
 */
#include "screens/gifts/FreeCrystalScreen.h"

#include "core/Phase.h"
#include "core/texts/GameUtil.h"
#include "rules/Deliveries.h"
#include "rules/WalletManager.h"

namespace velmora::ui {

REGISTER_COMPONENT(FreeCrystalScreen, Phase::Interface);
REGISTER_COMPONENT(FreeCrystalCountUI, Phase::Interface);

void FreeCrystalScreen::OnCreate() {
    WhenTapped<&FreeCrystalScreen::OnCloseButton>(CloseButton, this);
    AdUi->AdClosed.Add<&FreeCrystalScreen::OnAdClosed>(this);
}

void FreeCrystalScreen::Show(bool) {
    Amount->SetText(util::GameUtil::DoubleToFormatedString(WalletManager::FreeGift().Amount));
    // Book takes the gift from the wallet's free offers at once, while Later queues the same gift
    // as a delivery.
    AdUi->SetRewardHandler({.Book = [] { return WalletManager::Instance().TakeFreeGift(); },
                            .Later = [] { Deliveries::Instance().Add({WalletManager::FreeGift()}); }});
}

// The close button stays disabled while the advertisement runs.
void FreeCrystalScreen::OnUpdate() { CloseButton->SetInteractable(!AdUi->IsWatchingAd()); }

/// If the player closes the advertisement too early, the screen stays open for another try.
void FreeCrystalScreen::OnAdClosed(bool watched) {
    if (watched) CallOnce(config->ClosedCallback, true);
}

void FreeCrystalCountUI::OnUpdate() { Text->SetText(WalletManager::Instance().GetFreeGiftAvailableCount()); }

}  // namespace velmora::ui
