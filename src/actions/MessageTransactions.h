#pragma once

// What came from the backend and must not come twice: other players' answers to invites and friendships, the
// day's suggested friends, news that was read, and which handled messages can be forgotten.

#include <string>
#include <vector>

#include "actions/FriendTransactions.h"
#include "core/DateTimeUtil.h"
#include "gamedb/TransactionFields.h"

namespace velmora::transaction {

class MQFriendsMgmtInviteAcceptedTransaction : public FriendAnswer<MQFriendsMgmtInviteAcceptedTransaction> {
public:
    using FriendAnswer::FriendAnswer;
    void Apply(TransactionDB& db, bool reApply) override;
};

class MQFriendsMgmtInviteDeniedTransaction : public FriendAnswer<MQFriendsMgmtInviteDeniedTransaction> {
public:
    using FriendAnswer::FriendAnswer;
    void Apply(TransactionDB& db, bool reApply) override;
};

class MQFriendsMgmtInviteAbortedTransaction : public FriendAnswer<MQFriendsMgmtInviteAbortedTransaction> {
public:
    using FriendAnswer::FriendAnswer;
    void Apply(TransactionDB& db, bool reApply) override;
};

class MQFriendsMgmtFriendshipCanceledTransaction
    : public FriendAnswer<MQFriendsMgmtFriendshipCanceledTransaction> {
public:
    using FriendAnswer::FriendAnswer;
    void Apply(TransactionDB& db, bool reApply) override;
};

/// Only read from old records: the mailbox shows invites straight from the backend's queue.
class MQFriendsMgmtInviteTransaction : public TransactionOf<MQFriendsMgmtInviteTransaction> {
public:
    MQFriendsMgmtInviteTransaction() = default;
    MQFriendsMgmtInviteTransaction(std::string userId, engine::DateTime time, std::string messageId)
        : userId(std::move(userId)), time(time), messageId(std::move(messageId)) {}

    void Fields(auto& f) { f("id", userId), f("time", time), f("msg", messageId); }
    void Apply(TransactionDB& db, bool reApply) override;

private:
    std::string userId;
    engine::DateTime time;
    std::string messageId;
};

/// The backend has forgotten all messages before that time.
class RemoveExpiredMQMessagesTransaction : public TransactionOf<RemoveExpiredMQMessagesTransaction> {
public:
    explicit RemoveExpiredMQMessagesTransaction(int time = 0) : time(time) {}

    void Fields(auto& f) { f("time", time); }
    void Apply(TransactionDB& db, bool reApply) override;

private:
    int32_t time;  // Unix seconds
};

class CacheSuggestedFriendsTransaction : public TransactionOf<CacheSuggestedFriendsTransaction> {
public:
    explicit CacheSuggestedFriendsTransaction(engine::DateTime localTime = {},
                                              std::vector<std::string> friends = {})
        : time(util::DateTimeUtil::GetDayDateTime(localTime)), friends(std::move(friends)) {}

    void Fields(auto& f) { f("time", time), f("ids", friends); }
    void Apply(TransactionDB& db, bool reApply) override;

private:
    engine::DateTime time;
    std::vector<std::string> friends;
};

class ViewBroadcastTransaction : public MergingTransactionOf<ViewBroadcastTransaction> {
public:
    void AddMessage(std::string id) { messages.push_back(std::move(id)); }

    void Fields(auto& f) { f("me", messages), f("dbi", dbInc); }
    void Add(const ViewBroadcastTransaction& other);
    void Apply(TransactionDB& db, bool reApply) override;

private:
    std::vector<std::string> messages;
};

}  // namespace velmora::transaction
