#pragma once

// A line of its own to the backend, for a service whose questions shouldn't wait behind the others. All of
// them are worked on side by side, once a frame.

#include <algorithm>
#include <vector>

#include "core/scene/SingleComponent.h"
#include "online/line/RequestQueue.h"

namespace velmora {

class NetworkQueue : public RequestQueue, public engine::Living {
public:
    explicit NetworkQueue(std::string url)
        : RequestQueue(std::move(url), [](float pause) { return std::min(pause + 10, 20.0f); }) {}
};

class NetworkQueueManager : public SingleComponent<NetworkQueueManager> {
public:
    static constexpr const char* kObjectName = "NetworkQueueManager";

    /// One that is known already isn't added twice.
    void AddQueue(NetworkQueue& queue);
    void OnUpdate() override;

private:
    std::vector<engine::Ref<NetworkQueue>> queues;
};

}  // namespace velmora
