/*
 * Friend records are booked into the inventory here: invites, friendships and gifts. The static
 * registrations tie each class to its TransactionV1Type, and Apply then edits db.Inventory; a
 * record that carries a message id hands it to db.MQMessages in the same call. Invites, cancelled
 * friendships and gifts are also counted by local day. Only the gift count is read back here, to
 * decide whether another gift may be sent.
 */
#include "actions/FriendTransactions.h"

#include "actions/Notifications.h"
#include "gamedb/TransactionDB.h"
#include "gamedb/TransactionV1Manager.h"

namespace velmora::transaction {

namespace {
const RegisterTransaction<InviteFriendTransaction> kInvite{TransactionV1Type::InviteFriend};
const RegisterTransaction<AcceptFriendInviteTransaction> kAccept{TransactionV1Type::AcceptFriendInvite};
// The _v2 forms have type values of their own because their fields differ: they hold a message id
// as well. Dropping either registration would leave stored records of that type without their
// class.
const RegisterTransaction<AcceptFriendInviteTransaction_v2> kAccept2{
    TransactionV1Type::AcceptFriendInvite_v2};
const RegisterTransaction<DenyFriendInviteTransaction> kDeny{TransactionV1Type::DenyFriendInvite};
const RegisterTransaction<DenyFriendInviteTransaction_v2> kDeny2{TransactionV1Type::DenyFriendInvite_v2};
const RegisterTransaction<AbortFriendInviteTransaction> kAbort{TransactionV1Type::AbortFriendInvite};
const RegisterTransaction<CancelFriendshipTransaction> kCancel{TransactionV1Type::CancelFriendship};
const RegisterTransaction<SendFriendGiftTransaction> kSendGift{TransactionV1Type::SendFriendGift};
const RegisterTransaction<TakeFriendGiftTransaction> kTakeGift{TransactionV1Type::TakeFriendGift};
}  // namespace

void InviteFriendTransaction::Apply(TransactionDB& db, bool) {
    // Two clocks are in use: the invite is dated by the server's day, but counted by the player's
    // local day.
    db.Inventory.friends.AddOutgoingInvite(userId, serverTime);
    db.Inventory.friends.inviteCount.IncCount(localTime);
}

void AcceptFriendInviteTransaction_v2::Apply(TransactionDB& db, bool) {
    db.Inventory.friends.AcceptIncomingInvite(userId);
    db.MQMessages.AddMsgId(messageId);
}

void AcceptFriendInviteTransaction::Apply(TransactionDB& db, bool) {
    db.Inventory.friends.AcceptIncomingInvite(userId);
}

void DenyFriendInviteTransaction_v2::Apply(TransactionDB& db, bool) {
    db.Inventory.friends.RemoveFriend(userId);
    db.MQMessages.AddMsgId(messageId);
}

void DenyFriendInviteTransaction::Apply(TransactionDB& db, bool) {
    db.Inventory.friends.RemoveIncomingInvite(userId);
    db.Inventory.friends.RemoveFriend(userId);
}

void AbortFriendInviteTransaction::Apply(TransactionDB& db, bool) {
    db.Inventory.friends.RemoveOutgoingInvite(userId);
    db.Inventory.friends.RemoveFriend(userId);
}

void CancelFriendshipTransaction::Apply(TransactionDB& db, bool) {
    // An invite of the player's own to the same user goes as well, so that none outlives the
    // friendship.
    db.Inventory.friends.RemoveOutgoingInvite(userId);
    db.Inventory.friends.RemoveFriend(userId);
    db.Inventory.friends.deleteCount.IncCount(localTime);
}

bool SendFriendGiftTransaction::CheckPreConditions(const TransactionDB& db) const {
    // The counter has a key for each friend. On a new day it gives 0, and 0 < 1 lets the gift
    // through; after Apply it gives 1, and a second gift that day is refused.
    return db.Inventory.friends.friendsCounter.GetCount(db::GiftKey(userId), localtime) < 1;
}

void SendFriendGiftTransaction::Apply(TransactionDB& db, bool) {
    db.Inventory.Consumables.AddItemToInventory(ConsumableItemType::Friend_Token, count);
    // This is the count that CheckPreConditions reads; without it the limit of one gift a day
    // wouldn't hold.
    db.Inventory.friends.friendsCounter.IncCount(db::GiftKey(userId), localtime);
    if (withEvents) db.AfterApply([] { Notify().InventoryChanged(); });
}

void TakeFriendGiftTransaction::Apply(TransactionDB& db, bool) {
    db.Inventory.Consumables.AddItemToInventory(ConsumableItemType::Friend_Token, count);
    db.MQMessages.AddMsgId(messageId);
}

}  // namespace velmora::transaction
