#pragma once

// What waits for the player in the mailbox: gifts of friends, and players who want to become friends.

#include <memory>
#include <string>
#include <vector>

#include "engine/Callback.h"
#include "online/messages/NimbraMQService.h"

namespace velmora {

class MailboxManager : public Manager<MailboxManager> {
public:
    class MailboxObj {
    public:
        virtual ~MailboxObj() = default;
        virtual const std::string& UserId() const = 0;
        void SetMsgId(const NimbraMQService::MessageQueueMessage& message) {
            msgId = message.msgId, timestamp = message.Timestamp();
        }
        const std::string& MessageId() const { return msgId; }
        engine::DateTime Timestamp() const { return timestamp; }

    private:
        std::string msgId;
        engine::DateTime timestamp;
    };
    struct FriendsTokenGift : MailboxObj {
        InviteData players;
        int32_t count = 0;  // friend tokens

        const std::string& UserId() const override { return players.sender; }
        void Fields(JsonFields& f) { players.Fields(f), f("count", count); }
    };
    struct FriendRequest : MailboxObj {
        InviteData players;

        const std::string& UserId() const override { return players.sender; }
        void Fields(JsonFields& f) { players.Fields(f); }
    };
    using Entries = std::vector<std::shared_ptr<const MailboxObj>>;

    /// Called after FriendsManager is initialized, which handles some of the messages first.
    void Initialize();

    /// The messages that the player hasn't handled yet, oldest first.
    Entries Messages() const;
    int MessageCount() const { return static_cast<int>(Messages().size()); }
    /// Whether messages have come since the player last opened the mailbox, in this run of the game.
    bool HasNewMessages() const { return highestSeenMessageId < getLastMessageTimestamp(); }
    void MarkMessagesSeen();
    void NotifyNewMessages() { NewMessagesReceived(); }
    engine::Event<> NewMessagesReceived;

    bool DataLoaded() const;
    /// Asks for the profiles of all senders.
    void PrefetchMailboxUserData() const;

private:
    void onMQUpdated();
    int32_t getLastMessageTimestamp() const;
    std::vector<std::string> Senders() const;

    bool initialized = false;
    Entries mailboxEntries;
    int32_t highestSeenMessageId = 0;  // Unix seconds
};

}  // namespace velmora
