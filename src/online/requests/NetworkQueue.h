#pragma once

// A request queue of its own, for a service whose requests shouldn't wait behind those of the others.
// NetworkQueueManager updates all such queues once a frame.

#include <algorithm>
#include <vector>

#include "core/scene/SingleComponent.h"
#include "online/requests/RequestQueue.h"

namespace velmora {

class NetworkQueue : public RequestQueue, public engine::Living {
public:
    explicit NetworkQueue(std::string url)
        : RequestQueue(std::move(url), [](float pause) { return std::min(pause + 10, 20.0f); }) {}
};

class NetworkQueueManager : public SingleComponent<NetworkQueueManager> {
public:
    static constexpr const char* kObjectName = "NetworkQueueManager";

    /// Does nothing when the queue was already added.
    void AddQueue(NetworkQueue& queue);
    void OnUpdate() override;

private:
    std::vector<engine::Ref<NetworkQueue>> queues;
};

}  // namespace velmora
