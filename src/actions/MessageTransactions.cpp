/*
 * Messages from other players and the backend are turned into changes of the local state here. The
 * friend messages update db.Inventory.friends and then add their id to db.MQMessages, so the
 * change and the acknowledgement belong to one record. The rest drops old message ids, stores
 * suggested friends and remembers which broadcasts were viewed.
 */
#include "actions/MessageTransactions.h"

#include <algorithm>

#include "gamedb/TransactionDB.h"
#include "gamedb/TransactionV1Manager.h"

namespace velmora::transaction {

namespace {
const RegisterTransaction<MQFriendsMgmtInviteTransaction> kInviteMessage{
    TransactionV1Type::MQFriendsMgmtInvite};
const RegisterTransaction<MQFriendsMgmtInviteAcceptedTransaction> kAccepted{
    TransactionV1Type::MQFriendsMgmtInviteAccepted};
const RegisterTransaction<MQFriendsMgmtInviteDeniedTransaction> kDenied{
    TransactionV1Type::MQFriendsMgmtInviteDenied};
const RegisterTransaction<MQFriendsMgmtInviteAbortedTransaction> kAborted{
    TransactionV1Type::MQFriendsMgmtInviteAborted};
const RegisterTransaction<MQFriendsMgmtFriendshipCanceledTransaction> kCanceled{
    TransactionV1Type::MQFriendsMgmtFriendshipCanceled};
const RegisterTransaction<RemoveExpiredMQMessagesTransaction> kRemoveExpired{
    TransactionV1Type::RemoveExpiredMQMessages};
const RegisterTransaction<CacheSuggestedFriendsTransaction> kCacheSuggested{
    TransactionV1Type::CacheSuggestedFriends};
const RegisterTransaction<ViewBroadcastTransaction> kViewBroadcast{TransactionV1Type::ViewBroadcast};

/// Removes the other player from the friends and from the invites that wait for an answer.
void ForgetInviter(TransactionDB& db, const std::string& userId) {
    db.Inventory.friends.RemoveIncomingInvite(userId);
    db.Inventory.friends.RemoveFriend(userId);
}
}  // namespace

// The other player accepted, so it's the outgoing invite that is settled here, not an incoming
// one.
void MQFriendsMgmtInviteAcceptedTransaction::Apply(TransactionDB& db, bool) {
    db.Inventory.friends.AcceptOutgoingInvite(userId);
    db.MQMessages.AddMsgId(messageId);
}

void MQFriendsMgmtInviteDeniedTransaction::Apply(TransactionDB& db, bool) {
    // The denied invite was the player's own, so the outgoing side is cleared, which ForgetInviter
    // wouldn't do.
    db.Inventory.friends.RemoveOutgoingInvite(userId);
    db.Inventory.friends.RemoveFriend(userId);
    db.MQMessages.AddMsgId(messageId);
}

void MQFriendsMgmtInviteAbortedTransaction::Apply(TransactionDB& db, bool) {
    ForgetInviter(db, userId);
    db.MQMessages.AddMsgId(messageId);
}

void MQFriendsMgmtFriendshipCanceledTransaction::Apply(TransactionDB& db, bool) {
    ForgetInviter(db, userId);
    db.MQMessages.AddMsgId(messageId);
}

void MQFriendsMgmtInviteTransaction::Apply(TransactionDB& db, bool) {
    db.Inventory.friends.AddIncomingInvite(userId, time);
    db.MQMessages.AddMsgId(messageId);
}

void RemoveExpiredMQMessagesTransaction::Apply(TransactionDB& db, bool) {
    // The limit comes from the record and not from the clock, so applying it again later uses the
    // same one.
    db.MQMessages.RemoveAllBefore(time);
}

void CacheSuggestedFriendsTransaction::Apply(TransactionDB& db, bool) {
    db.Inventory.friends.suggested.Update(time, friends);
}

// Merges without duplicates and keeps the order: a, b and then b, c give a, b, c. An id that
// occurs twice in the other record is also added once, because the search covers what was just
// appended. Each id scans the whole list, which suits short lists.
void ViewBroadcastTransaction::Add(const ViewBroadcastTransaction& other) {
    for (const std::string& id : other.messages)
        if (std::ranges::find(messages, id) == messages.end()) messages.push_back(id);
}

void ViewBroadcastTransaction::Apply(TransactionDB& db, bool) {
    for (const std::string& id : messages) db.Messages.broadcast.AddViewed(id);
}

}  // namespace velmora::transaction
