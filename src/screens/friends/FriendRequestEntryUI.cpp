/*
 * Lets the player answer a friend request from the mailbox. A tap applies a transaction that names
 * both the sender and the message, and only its success replaces the two buttons with the accepted
 * or denied note.
 */
#include "screens/friends/FriendRequestEntryUI.h"

#include "actions/FriendTransactions.h"
#include "core/Phase.h"
#include "gamedb/TransactionDBManager.h"
#include "online/friends/FriendsManager.h"

using velmora::transaction::TransactionDBManager;

namespace velmora::ui {

REGISTER_COMPONENT(FriendRequestEntryUI, Phase::Interface);

void FriendRequestEntryUI::OnCreate() {
    AccepButton->Clicked.Add<&FriendRequestEntryUI::OnAccept>(this);
    DenyButton->Clicked.Add<&FriendRequestEntryUI::OnDeny>(this);
}

void FriendRequestEntryUI::SetData(std::shared_ptr<const MailboxManager::MailboxObj> message) {
    MailboxSubUI::SetData(std::move(message));
    // Brings the buttons back, so an entry that is given another message doesn't keep showing the
    // previous answer.
    SetMode(Mode::Unknown);
}

void FriendRequestEntryUI::SetMode(Mode mode) {
    AccepButton->Owner().SetActive(mode == Mode::Unknown);
    DenyButton->Owner().SetActive(mode == Mode::Unknown);
    AcceptedUI->SetActive(mode == Mode::Accepted);
    DeniedUI->SetActive(mode == Mode::Denied);
}

void FriendRequestEntryUI::OnAccept() {
    if (IsHandled()) return;
    // With a full friend list the request stays unanswered, and the player can accept it later,
    // once there is room.
    if (!FriendsManager::HasRoom()) return OpenScreen(MaxFriends, kAboveMenu);
    if (TransactionDBManager::Instance().ApplyTransaction(
            transaction::AcceptFriendInviteTransaction_v2(data->UserId(), data->MessageId())))
        SetMode(Mode::Accepted);
}

void FriendRequestEntryUI::OnDeny() {
    if (!IsHandled() && TransactionDBManager::Instance().ApplyTransaction(
                            transaction::DenyFriendInviteTransaction_v2(data->UserId(), data->MessageId())))
        SetMode(Mode::Denied);
}

}  // namespace velmora::ui
