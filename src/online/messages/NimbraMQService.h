#pragma once

// Fetches the messages of other players (PlayerMessages.h) from the backend, all of them every ten minutes. A
// message counts as handled once the player's database holds its id. That is booked in the same record as the
// message's effect.

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "online/messages/PlayerMessages.h"
#include "online/requests/RequestQueue.h"
#include "rules/Manager.h"

namespace velmora {

class NimbraMQService : public Manager<NimbraMQService> {
public:
    struct MessageQueueMessage {
        std::string userId;
        std::string msgId;  // begins with the Unix seconds at which it was sent: "1700000000_12"
        MQCategory category = MQCategory::Unknown;
        int32_t cmd = 0;
        std::string data;  // JSON as a text

        void Fields(JsonFields& f) {
            f("userId", userId), f.Required("msgId", msgId), f("category", category), f("cmd", cmd);
            f("data", data);
        }
        engine::DateTime Timestamp() const;  // 1970 when the id has no time
    };
    /// 0 when the id doesn't begin with a time.
    static int32_t SecondsOf(const std::string& msgId);

    void Initialize();
    /// Forgets all messages, which are fetched again with the next poll.
    void ResetCachedData();

    /// The messages that weren't handled yet, oldest first.
    std::vector<MessageQueueMessage> GetMessages(MQCategory category) const;
    bool HasMessagesReceived() const { return hasMessagesReceived; }
    engine::Instant MessagesreceivedTimestamp() const { return messagesReceivedTimestamp; }
    /// Raised when all messages were fetched.
    engine::Event<> QueueUpdated;

private:
    struct MessageQueueGetResponse;
    using Messages = std::map<MQCategory, std::map<std::string, MessageQueueMessage>>;  // by id

    void checkMessages();
    void onMessagesReceived(const Reply<MessageQueueGetResponse>& reply);

    bool initialized = false;
    std::string nextMessageId;  // of the next page; empty when no page is missing
    RequestQueue::Id request = 0;
    engine::Instant lastRequest;
    Messages cachedMessages, retrievingMessages;
    engine::Instant messagesReceivedTimestamp;
    bool hasMessagesReceived = false;
};

}  // namespace velmora
