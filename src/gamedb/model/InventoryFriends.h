#pragma once

// The player's friends, the invites under way, and what was already done today: invites sent, friendships
// ended, gifts given. A day is the calendar day of the time that the caller passes.

#include <string>
#include <vector>

#include "core/OrderedMap.h"
#include "engine/Time.h"

namespace velmora::transaction::db {

class BinaryFields;
class JsonFields;

/// Keys of FriendsActionCounter: for gifts to that friend, and for fights with the friend's ship.
inline std::string GiftKey(const std::string& friendId) { return "gift_" + friendId; }
inline std::string BorrowedShipKey(const std::string& friendId) { return "useship_" + friendId; }

class InventoryFriends {
public:
    struct PendingInvite {
        std::string id;
        int32_t ts = 0;  // Unix seconds

        const std::string& UserId() const { return id; }
        engine::DateTime Timestamp() const;

        void Fields(BinaryFields& f);
        void Fields(JsonFields& f);
    };

    /// How often something was done today.
    class ActionCounter {
    public:
        int GetCount(engine::DateTime time) const;
        void IncCount(engine::DateTime time);
        int Timestamp() const { return timestamp; }
        int Count() const { return count; }

        void Fields(BinaryFields& f);
        void Fields(JsonFields& f);

    private:
        int32_t timestamp = 0;  // Unix seconds of the day's start
        int32_t count = 0;
    };

    /// The same for each friend. GiftKey and BorrowedShipKey make the keys.
    class FriendsActionCounter {
    public:
        int GetCount(const std::string& key, engine::DateTime time) const;
        void IncCount(const std::string& key, engine::DateTime time);
        const OrderedMap<std::string, int32_t>& Data() const { return lookup; }
        int Timestamp() const { return timestamp; }
        int EntryCount() const { return static_cast<int>(lookup.Size()); }

        void Fields(BinaryFields& f);
        void Fields(JsonFields& f);

    private:
        int32_t timestamp = 0;
        OrderedMap<std::string, int32_t> lookup;
    };

    /// Players whom the game suggests as friends; the list is renewed once a day.
    class SuggestedFriendsCache {
    public:
        bool IsUpToDate(engine::DateTime time) const;
        void Update(engine::DateTime time, std::vector<std::string> ids);
        const std::vector<std::string>& SuggestedFriends() const { return ids; }

        void Fields(BinaryFields& f);
        void Fields(JsonFields& f);

    private:
        int32_t ts = 0;
        std::vector<std::string> ids;
    };

    ActionCounter inviteCount;
    ActionCounter deleteCount;
    FriendsActionCounter friendsCounter;
    SuggestedFriendsCache suggested;

    int FriendsCount() const { return static_cast<int>(friends.size()); }
    int OutgoingRequestCount() const { return static_cast<int>(outgoing.size()); }
    const std::vector<std::string>& GetFriends() const { return friends; }
    bool IsFriend(const std::string& userId) const;
    bool IsInvited(const std::string& userId) const;
    bool IsFriendOrInvited(const std::string& userId) const { return IsFriend(userId) || IsInvited(userId); }
    /// Whether that user has invited the player.
    bool IsPendingInvite(const std::string& userId) const;
    /// The ids of the invited players, without those who are friends by now.
    std::vector<std::string> GetOutgoingInvites() const;
    std::vector<std::string> GetIncomingInvites() const;

    void AddOutgoingInvite(const std::string& userId, engine::DateTime time);
    void RemoveOutgoingInvite(const std::string& userId);
    void AddIncomingInvite(const std::string& userId, engine::DateTime time);
    void RemoveIncomingInvite(const std::string& userId);
    /// The invite stays in its list until it is removed.
    void AcceptIncomingInvite(const std::string& userId);
    /// Nothing happens without an invite.
    void AcceptOutgoingInvite(const std::string& userId);
    void RemoveFriend(const std::string& userId);

    void Fields(BinaryFields& f);
    void Fields(JsonFields& f);

private:
    std::vector<std::string> friends;
    std::vector<PendingInvite> outgoing;
    std::vector<PendingInvite> incoming;
};

}  // namespace velmora::transaction::db
