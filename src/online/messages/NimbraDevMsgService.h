#pragma once

// Messages from the developers to this one player. Each has a text and a list of actions (DevMsg.h): a gift,
// or a repair. What a message brings is booked together with the message's id, so it comes once.

#include <optional>
#include <string>
#include <vector>

#include "online/requests/RequestQueue.h"
#include "rules/Manager.h"

namespace velmora {

struct DevMsgAction {
    std::string type;     // "GiveDiamonds"
    std::string payload;  // JSON as a text

    void Fields(JsonFields& f) { f("type", type), f("payload", payload); }
};

struct DevMsgGetResultEntry {
    int32_t created = 0;
    int32_t ack = 0;
    std::string msgId;
    std::string message;
    std::vector<DevMsgAction> actions;

    void Fields(JsonFields& f) {
        f("created", created), f("ack", ack), f.Required("msgId", msgId);
        f("message", message), f("actions", actions);
    }
};

class NimbraDevMsgService : public Manager<NimbraDevMsgService> {
public:
    void Initialize();

    /// Raised when there are messages to show.
    engine::Event<> DevMsgReceived;
    bool HasPendingDevMessages() const { return !pendingDevMessages.empty(); }
    std::optional<DevMsgGetResultEntry> GetNextDevMessage() const;
    /// Applies the message's actions, once the player has read it.
    void ProcessDevMsgActions(const DevMsgGetResultEntry& message);
    /// Forgets the messages that weren't read yet: another account may have taken this one's place.
    void Reset();

private:
    struct DevMsgGetResponse;
    void Poll();
    void OnMessages(const Reply<DevMsgGetResponse>& reply);
    void OnFirstSession();

    bool initialized = false;
    RequestQueue::Id request = 0;
    std::vector<DevMsgGetResultEntry> pendingDevMessages;
};

}  // namespace velmora
