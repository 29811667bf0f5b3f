#pragma once

// News for all players. The backend only names them: each is a screen in an asset bundle, which the game
// fetches itself. What the player has seen is booked, so it comes once.

#include <string>
#include <vector>

#include "core/assets/RemoteAssetManager.h"
#include "online/line/RequestQueue.h"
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
    /// What waits was new to the game before a restore.
    void Reset() { pendingMessage.clear(); }

    /// There are messages that the player hasn't seen. After each answer of the backend.
    engine::Event<> BroadcastReceived;
    const std::vector<BroadcastMessage>& PendingMessages() const { return pendingMessage; }
    void MarkMessageViewed(const std::string& id);
    /// One that can't be shown now. It may come again.
    void IgnoreMessage(const std::string& id);

private:
    struct BroadcastResponse;
    void OnBroadcasts(const Reply<BroadcastResponse>& reply);

    bool initialized = false;
    RequestQueue::Id request = 0;
    std::vector<BroadcastMessage> pendingMessage;
};

}  // namespace velmora
