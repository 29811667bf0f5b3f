#pragma once

// What the player does with friends: invites, answers, and one gift a day to each of them. A day is the local
// calendar day. A record that answers a message also acknowledges it, so that it isn't shown again.

#include <string>

#include "core/DateTimeUtil.h"
#include "gamedb/TransactionFields.h"

namespace velmora::transaction {

/// An action that concerns one other player.
template <class Self>
class FriendAction : public TransactionOf<Self> {
public:
    explicit FriendAction(std::string userId = {}) : userId(std::move(userId)) {}
    void Fields(auto& f) { f("id", userId); }

protected:
    std::string userId;
};

/// The same, in answer to a message from the backend's queue.
template <class Self>
class FriendAnswer : public TransactionOf<Self> {
public:
    explicit FriendAnswer(std::string userId = {}, std::string messageId = {})
        : userId(std::move(userId)), messageId(std::move(messageId)) {}
    void Fields(auto& f) { f("id", userId), f("msg", messageId); }

protected:
    std::string userId, messageId;
};

class InviteFriendTransaction : public TransactionOf<InviteFriendTransaction> {
public:
    InviteFriendTransaction() = default;
    InviteFriendTransaction(std::string userId, engine::DateTime serverTime, engine::DateTime localTime)
        : userId(std::move(userId)),
          serverTime(util::DateTimeUtil::GetDayDateTime(serverTime)),
          localTime(util::DateTimeUtil::GetDayDateTime(localTime)) {}

    void Fields(auto& f) { f("id", userId), f("time", serverTime), f("ltime", localTime); }
    void Apply(TransactionDB& db, bool reApply) override;

private:
    std::string userId;
    engine::DateTime serverTime, localTime;
};

/// From the mailbox.
class AcceptFriendInviteTransaction_v2 : public FriendAnswer<AcceptFriendInviteTransaction_v2> {
public:
    using FriendAnswer::FriendAnswer;
    void Apply(TransactionDB& db, bool reApply) override;
};

/// From the friends screen's list of requests.
class AcceptFriendInviteTransaction : public FriendAction<AcceptFriendInviteTransaction> {
public:
    using FriendAction::FriendAction;
    void Apply(TransactionDB& db, bool reApply) override;
};

/// From the mailbox.
class DenyFriendInviteTransaction_v2 : public FriendAnswer<DenyFriendInviteTransaction_v2> {
public:
    using FriendAnswer::FriendAnswer;
    void Apply(TransactionDB& db, bool reApply) override;
};

/// From the friends screen's list of requests.
class DenyFriendInviteTransaction : public FriendAction<DenyFriendInviteTransaction> {
public:
    using FriendAction::FriendAction;
    void Apply(TransactionDB& db, bool reApply) override;
};

/// Takes back an invite of the player's own.
class AbortFriendInviteTransaction : public FriendAction<AbortFriendInviteTransaction> {
public:
    using FriendAction::FriendAction;
    void Apply(TransactionDB& db, bool reApply) override;
};

class CancelFriendshipTransaction : public TransactionOf<CancelFriendshipTransaction> {
public:
    explicit CancelFriendshipTransaction(std::string userId = {}, engine::DateTime localTime = {})
        : userId(std::move(userId)), localTime(util::DateTimeUtil::GetDayDateTime(localTime)) {}

    void Fields(auto& f) { f("id", userId), f("ltime", localTime); }
    void Apply(TransactionDB& db, bool reApply) override;

private:
    std::string userId;
    engine::DateTime localTime;
};

/// In friend tokens.
inline constexpr int kFriendGift = 5;

/// The sender of a gift gets as many friend tokens as the friend.
class SendFriendGiftTransaction : public TransactionOf<SendFriendGiftTransaction> {
public:
    SendFriendGiftTransaction() = default;
    SendFriendGiftTransaction(std::string userId, int count, engine::DateTime localtime, bool withEvents)
        : userId(std::move(userId)),
          count(count),
          localtime(util::DateTimeUtil::GetDayDateTime(localtime)),
          withEvents(withEvents) {}

    void Fields(auto& f) { f("id", userId), f("co", count), f("time", localtime); }
    bool CheckPreConditions(const TransactionDB& db) const override;
    void Apply(TransactionDB& db, bool reApply) override;

private:
    std::string userId;
    int32_t count = 0;
    engine::DateTime localtime;
    bool withEvents = false;
};

class TakeFriendGiftTransaction : public TransactionOf<TakeFriendGiftTransaction> {
public:
    explicit TakeFriendGiftTransaction(std::string messageId = {}, int count = 0)
        : messageId(std::move(messageId)), count(count) {}

    void Fields(auto& f) { f("msg", messageId), f("co", count); }
    void Apply(TransactionDB& db, bool reApply) override;

private:
    std::string messageId;
    int32_t count;
};

}  // namespace velmora::transaction
