/*
 * Turns the friend messages of the queue into transactions on the player's records, and keeps the
 * profiles of everybody involved requested. After Initialize, each update of the queue books the
 * answers first and then prefetches, so the ids are read from the inventory as it stands after
 * booking. The questions about room and gifts are answered from the same database.
 */
#include "online/friends/FriendsManager.h"

#include <utility>

#include "actions/MessageTransactions.h"
#include "core/config/GlobalConfig.h"
#include "engine/Platform.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Inventory.h"
#include "online/friends/UserInfoManager.h"
#include "online/messages/NimbraMQService.h"

namespace velmora {

using transaction::TransactionDBManager;

namespace {

/// The ids of all friends, and of players with an open invitation from or to them. May contain duplicates.
std::vector<std::string> KnownUserIds() {
    const auto& friends = TransactionDBManager::Instance().Inventory().friends;
    std::vector<std::string> ids = friends.GetOutgoingInvites();
    for (const auto& more : {friends.GetIncomingInvites(), friends.GetFriends()})
        ids.insert(ids.end(), more.begin(), more.end());
    return ids;
}

// A command without a case here, such as an unknown number in a message, books nothing.
void Book(FriendsCommand answer, const std::string& sender, const std::string& msgId) {
    using namespace transaction;
    TransactionDBManager& database = TransactionDBManager::Instance();
    switch (answer) {
        case FriendsCommand::InviteAborted:
            database.ApplyTransaction(MQFriendsMgmtInviteAbortedTransaction(sender, msgId));
            return;
        case FriendsCommand::InviteAccepted:
            database.ApplyTransaction(MQFriendsMgmtInviteAcceptedTransaction(sender, msgId));
            return;
        case FriendsCommand::InviteDenied:
            database.ApplyTransaction(MQFriendsMgmtInviteDeniedTransaction(sender, msgId));
            return;
        case FriendsCommand::Canceled:
            database.ApplyTransaction(MQFriendsMgmtFriendshipCanceledTransaction(sender, msgId));
            return;
        case FriendsCommand::Invited:  // waits in the mailbox for the player
            return;
    }
}

}  // namespace

void FriendsManager::Initialize() {
    // A second call would subscribe again, and each update would then be handled twice.
    if (std::exchange(initialized, true)) return;
    NimbraMQService::Instance().QueueUpdated.Add<&FriendsManager::onMQUpdated>(this);
    // Handles messages that arrived before the subscription.
    onMQUpdated();
}

void FriendsManager::onMQUpdated() {
    for (const auto& message : NimbraMQService::Instance().GetMessages(MQCategory::Friends_Mgmt)) {
        const auto json = engine::Json::Parse(message.data);
        InviteData data;
        // A message that isn't valid JSON or lacks the expected fields is skipped, and the others
        // are still booked.
        if (json && JsonFields::Read(*json, data))
            Book(static_cast<FriendsCommand>(message.cmd), data.sender, message.msgId);
    }
    PrefetchFriendsData();
}

void FriendsManager::PrefetchFriendsData() {
    // Cheap to repeat: profiles younger than 40 minutes aren't fetched again, and repeated ids are
    // dropped there.
    UserInfoManager::Instance().RequestUserInfo(KnownUserIds());
    UserInfoManager::Instance().RequestSuggestions();
}

bool FriendsManager::DataLoaded() const {
    // Can turn false again, since a profile counts as cached for an hour only. Without friends or
    // invitations, the messages alone decide.
    return NimbraMQService::Instance().HasMessagesReceived() &&
           UserInfoManager::Instance().AreCached(KnownUserIds());
}

int FriendsManager::FriendsCount() {
    const auto& friends = TransactionDBManager::Instance().Inventory().friends;
    // An open invitation holds a place, as it may still be accepted: with a limit of 50, 45
    // friends and 5 invitations leave no room. Incoming invitations don't count.
    return friends.FriendsCount() + static_cast<int>(friends.GetOutgoingInvites().size());
}

bool FriendsManager::HasRoom() { return FriendsCount() < GlobalConfig::Instance().FriendsConfig.MaxFriends; }

bool FriendsManager::CanSendGift(const std::string& userId) {
    // Only tests whether the gift could be booked now, and changes nothing.
    return TransactionDBManager::Instance().CanApply(transaction::SendFriendGiftTransaction(
        userId, transaction::kFriendGift, engine::TheClock().LocalNow(), false));
}

}  // namespace velmora
