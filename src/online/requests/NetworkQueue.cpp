/*
 * Passes the frame time to each added queue that still exists, which is what makes its requests go
 * out.
 */
#include "online/requests/NetworkQueue.h"

#include "core/Phase.h"
#include "engine/World.h"

namespace velmora {

REGISTER_COMPONENT(NetworkQueueManager, Phase::Tasks);

void NetworkQueueManager::AddQueue(NetworkQueue& queue) {
    if (std::ranges::find(queues, &queue) == queues.end()) queues.push_back(&queue);
}

void NetworkQueueManager::OnUpdate() {
    // Counts by index, since push_back may move the elements and invalidate iterators.
    for (size_t i = 0; i < queues.size(); ++i)  // a callback may add a queue
        if (NetworkQueue* queue = queues[i].Get()) queue->CheckRequests(engine::World::Current().FrameTime());
}

}  // namespace velmora
