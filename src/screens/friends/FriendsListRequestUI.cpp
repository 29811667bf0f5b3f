/*
 * Lists the stored friend requests with buttons to accept or deny them. Each answer applies a
 * transaction and then calls onShow, which rebuilds the list from the stored state, so a request
 * leaves the list only when it has left that state.
 */
#include "screens/friends/FriendsListRequestUI.h"

#include "actions/FriendTransactions.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Inventory.h"

using velmora::transaction::TransactionDBManager;

namespace velmora::ui {

REGISTER_COMPONENT(FriendsListRequestUI);

void FriendsListRequestUI::onShow() {
    entries.Clear();
    const auto& friends = TransactionDBManager::Instance().Inventory().friends;
    auto ids = friends.GetIncomingInvites();
    // A request from someone who is already a friend needs no answer. Dropping it before the test
    // below lets NoPending appear when only such requests are left.
    std::erase_if(ids, [&](const std::string& id) { return friends.IsFriend(id); });
    NoPending->SetActive(ids.empty());
    for (const std::string& id : ids) {
        FriendEntryUI* entry = AddEntry(id, FriendEntryUI::Mode::IncomingInvite);
        if (!entry) return;
        entry->AcceptClicked.Add<&FriendsListRequestUI::onAccept>(this);
        entry->DenyClicked.Add<&FriendsListRequestUI::onDeny>(this);
    }
}

void FriendsListRequestUI::onAccept(FriendEntryUI& entry) {
    TransactionDBManager::Instance().ApplyTransaction(
        transaction::AcceptFriendInviteTransaction(entry.UserId()));
    onShow();
}

void FriendsListRequestUI::onDeny(FriendEntryUI& entry) {
    TransactionDBManager::Instance().ApplyTransaction(
        transaction::DenyFriendInviteTransaction(entry.UserId()));
    onShow();
}

}  // namespace velmora::ui
