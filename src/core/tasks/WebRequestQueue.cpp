#include "core/tasks/WebRequestQueue.h"

namespace velmora::util {

void WebRequestQueue::ProcessQueue() {
    if (!activeRequest) {
        if (queue.empty()) return;
        const QueueEntry next = std::move(queue.front());
        queue.pop_front();
        activeRequest = next.request();
        activeHandler = next.handler;
    }
    if (!activeRequest->IsDone()) return;
    activeHandler(*activeRequest);
    activeRequest = nullptr;
}

}  // namespace velmora::util
