/*
 * Polls for messages to this player as soon as there is a session, and holds those whose ids
 * aren't booked as handled. DevMsgReceived tells listeners that something waits; they take a copy
 * of the first message with GetNextDevMessage and hand it back to ProcessDevMsgActions once it was
 * read. That runs the actions and books their effects under the message's id.
 */
#include "online/messages/NimbraDevMsgService.h"

#include <algorithm>
#include <utility>

#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Messages.h"
#include "online/ShortNames.h"
#include "online/messages/DevMsg.h"
#include "rules/BoostManager.h"

namespace velmora {

using engine::Callback;
using transaction::TransactionDBManager;

struct NimbraDevMsgService::DevMsgGetResponse {
    std::vector<DevMsgGetResultEntry> messages;
    void Fields(JsonFields& f) { f.Required("messages", messages); }
};

void NimbraDevMsgService::Initialize() {
    if (std::exchange(initialized, true)) return;
    Backend().AddIntervall60Callback(Callback<>::Of<&NimbraDevMsgService::Poll>(this));
    // Without a session the first poll waits for the event; otherwise it would be put off to the
    // next interval.
    if (Account().HasSessionId()) return Poll();
    Account().SessionIdReceived.Add<&NimbraDevMsgService::OnFirstSession>(this);
}

void NimbraDevMsgService::OnFirstSession() {
    // Needed only once, since the interval takes over from here.
    Account().SessionIdReceived.Remove<&NimbraDevMsgService::OnFirstSession>(this);
    Poll();
}

void NimbraDevMsgService::Poll() {
    if (Backend().IsExclusiveMode() || !Account().HasSessionId() || Backend().IsPending(request)) return;
    // Escaped because a character such as & in the id would otherwise end the parameter.
    request = Backend().Send("/v2/devmsg?sessionId=" + engine::UrlEscape(Account().SessionId()), {}, this,
                             &NimbraDevMsgService::OnMessages);
}

void NimbraDevMsgService::OnMessages(const Reply<DevMsgGetResponse>& reply) {
    // 401 means that the server no longer accepts the session.
    if (reply.status == 401) Account().InvalidateSession();
    if (reply.answer) {
        // Only a readable answer replaces the list. After a failed one the old messages stay, and
        // the event below reminds of them again.
        pendingDevMessages.clear();
        const auto& handled = TransactionDBManager::Instance().Messages().devMessages;
        for (const DevMsgGetResultEntry& message : reply.answer->messages)
            if (!handled.hasAckedMsgId(message.msgId)) pendingDevMessages.push_back(message);
    }
    if (HasPendingDevMessages()) DevMsgReceived();
}

void NimbraDevMsgService::Reset() {
    // Otherwise an answer meant for the former account could still fill the list after it was
    // cleared.
    Backend().CancelRequest(request);
    pendingDevMessages.clear();
}

std::optional<DevMsgGetResultEntry> NimbraDevMsgService::GetNextDevMessage() const {
    return HasPendingDevMessages() ? std::optional(pendingDevMessages.front()) : std::nullopt;
}

// An action of unknown kind or with an unreadable payload is skipped, while the others and the
// message's id are still booked. With GiveDiamonds of 50 and an unknown "GiveHat", the player gets
// 50 and the message is done.
void NimbraDevMsgService::ProcessDevMsgActions(const DevMsgGetResultEntry& message) {
    transaction::DevMsgTransaction_v3 transaction(message.msgId, kTellNow);
    for (const DevMsgAction& entry : message.actions) {
        const auto action = DevMsg::DevMsgRegistry::Get(entry.type);
        if (action && action->FromJson(entry.payload)) action->Apply(transaction);
    }
    // Looked up by id, as a poll may have replaced the list while the player was reading.
    const auto pending = std::ranges::find(pendingDevMessages, message.msgId, &DevMsgGetResultEntry::msgId);
    if (pending != pendingDevMessages.end()) pendingDevMessages.erase(pending);
    if (TransactionDBManager::Instance().ApplyTransaction(transaction))
        BoostManager::Instance().NotifyUpdatedBoosts();  // a permanent doubler may be among the gifts
}

}  // namespace velmora
