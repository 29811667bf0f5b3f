#pragma once

// News for all players. The backend only sends a list: each message is a screen in an asset bundle, which the
// game downloads separately. A record is booked for each one that the player has seen, so it is shown once.

#include <string>
#include <vector>

#include "core/assets/RemoteAssetManager.h"
#include "online/requests/RequestQueue.h"
#include "rules/Manager.h"

namespace velmora {

class NimbraBroadcastService : public Manager<NimbraBroadcastService> {
public:
    struct BroadcastMessage {
        std::string id;
        RemoteAssetBundleIdentifier bundleId;
        std::string assetId;  // the screen's template in the bundle

        void Fields(JsonFields& f);
    };

    void Initialize();
    void PullBroadcastMessages();
    /// Called after a restore: the restored game may have seen the pending messages already.
    void Reset() { pendingMessage.clear(); }

    /// Raised after each answer of the backend, if there are messages that the player hasn't seen.
    engine::Event<> BroadcastReceived;
    const std::vector<BroadcastMessage>& PendingMessages() const { return pendingMessage; }
    void MarkMessageViewed(const std::string& id);
    /// Drops a message that can't be shown now. The backend's next answer may bring it again.
    void IgnoreMessage(const std::string& id);

private:
    struct BroadcastResponse;
    void OnBroadcasts(const Reply<BroadcastResponse>& reply);

    bool initialized = false;
    RequestQueue::Id request = 0;
    std::vector<BroadcastMessage> pendingMessage;
};

}  // namespace velmora
