/*
 * Polls the backend for the list of broadcasts and keeps those that the player's database doesn't
 * hold as viewed. Each answer replaces the pending list as a whole, then BroadcastReceived is
 * raised if something is left. A message leaves the list for good through MarkMessageViewed, or
 * until a later answer through IgnoreMessage.
 */
#include "online/messages/NimbraBroadcastService.h"

#include <algorithm>
#include <utility>

#include "actions/MessageTransactions.h"
#include "engine/Platform.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Messages.h"
#include "online/ShortNames.h"

namespace velmora {

using engine::Callback;
using transaction::TransactionDBManager;

void NimbraBroadcastService::BroadcastMessage::Fields(JsonFields& f) {
    f.Required("id", id), f.Required("assetId", assetId);
    f.Inside("bundleId", [&](JsonFields& bundle) {
        bundle("name", bundleId.name), bundle("hash", bundleId.hash), bundle("crc", bundleId.crc);
    });
}

struct NimbraBroadcastService::BroadcastResponse {
    std::vector<BroadcastMessage> messages;
    void Fields(JsonFields& f) { f.Required("messages", messages); }
};

void NimbraBroadcastService::Initialize() {
    // A second registration would make every poll run twice.
    if (std::exchange(initialized, true)) return;
    Backend().AddIntervall300Callback(Callback<>::Of<&NimbraBroadcastService::PullBroadcastMessages>(this));
    PullBroadcastMessages();
}

void NimbraBroadcastService::PullBroadcastMessages() {
    // One request at a time; the initial id 0 stands for no request, so the first pull goes
    // through.
    if (Backend().IsExclusiveMode() || Backend().IsPending(request)) return;
    const engine::Platform& platform = engine::Platform::Current();
    // Every platform name other than "iOS" asks for the Android list.
    request =
        Backend().Send(std::string("/v2/broadcast?platform=") + (platform.name == "iOS" ? "ios" : "android") +
                           "&version=" + platform.version,
                       {}, this, &NimbraBroadcastService::OnBroadcasts);
}

void NimbraBroadcastService::OnBroadcasts(const Reply<BroadcastResponse>& reply) {
    // Without a readable answer the former list stays, and the event is raised again for what is
    // still in it.
    if (reply.answer) {
        const auto& seen = TransactionDBManager::Instance().Messages().broadcast;
        pendingMessage = reply.answer->messages;
        std::erase_if(pendingMessage, [&](const auto& message) { return seen.HasViewed(message.id); });
    }
    if (!pendingMessage.empty()) BroadcastReceived();
}

void NimbraBroadcastService::MarkMessageViewed(const std::string& id) {
    transaction::ViewBroadcastTransaction viewed;
    viewed.AddMessage(id);
    // The booking is what keeps the message from returning: OnBroadcasts drops viewed ids, while
    // the removal below touches only the list in memory.
    TransactionDBManager::Instance().ApplyTransaction(viewed);
    IgnoreMessage(id);
}

void NimbraBroadcastService::IgnoreMessage(const std::string& id) {
    const auto found = std::ranges::find(pendingMessage, id, &BroadcastMessage::id);
    // An id that isn't pending is ignored. The caller's id may be a reference into the very
    // message that is erased, so it must not be used after this.
    if (found != pendingMessage.end()) pendingMessage.erase(found);
}

}  // namespace velmora
