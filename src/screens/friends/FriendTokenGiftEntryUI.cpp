/*
 * Shows how many friend tokens a mailbox gift holds and lets the player take them once. The
 * transaction comes first; the flying icons are mere decoration and start only when it has
 * succeeded.
 */
#include "screens/friends/FriendTokenGiftEntryUI.h"

#include <algorithm>

#include "actions/FriendTransactions.h"
#include "core/Phase.h"
#include "gamedb/TransactionDBManager.h"
#include "screens/hud/HudParticleManager.h"

namespace velmora::ui {

REGISTER_COMPONENT(FriendTokenGiftEntryUI, Phase::Interface);

using Gift = MailboxManager::FriendsTokenGift;

void FriendTokenGiftEntryUI::OnCreate() { Takebutton->Clicked.Add<&FriendTokenGiftEntryUI::OnTake>(this); }

void FriendTokenGiftEntryUI::SetData(std::shared_ptr<const MailboxManager::MailboxObj> message) {
    MailboxSubUI::SetData(std::move(message));
    // Must follow the base call: the message has been moved from, so the count is read through the
    // entry's own data.
    Count->SetText(DataAs<Gift>().count);
}

void FriendTokenGiftEntryUI::OnUpdate() {
    MailboxSubUI::OnUpdate();
    Takebutton->SetInteractable(!IsHandled());
}

void FriendTokenGiftEntryUI::OnTake() {
    constexpr int mostIcons = 5;
    const int tokens = DataAs<Gift>().count;
    if (IsHandled() || !transaction::TransactionDBManager::Instance().ApplyTransaction(
                           transaction::TakeFriendGiftTransaction(data->MessageId(), tokens)))
        return;
    // One icon for each token, up to five: a gift of 3 sends 3 icons, a gift of 20 sends 5.
    if (HudParticleManager* icons = HudParticleManager::Instance())
        icons->SpawnParticles(HudParticle, Takebutton->Owner().Position(), std::min(mostIcons, tokens),
                              HudPositionType::GameMenuButton, HudParticleImage, {});
}

}  // namespace velmora::ui
