/*
 * Starts the request of the first entry and polls it once per call; the entry stays first until
 * its answer is final.
 */
#include "core/tasks/WebRequestQueue.h"

#include <algorithm>
#include <utility>

#include "engine/Log.h"
#include "engine/Platform.h"

namespace velmora::util {

void WebRequestQueue::ProcessQueue() {
    if (!activeRequest && !queue.empty() && engine::TheClock().SinceStart() >= nextSendAt)
        activeRequest = queue.front().request();
    if (activeRequest && activeRequest->IsDone()) TakeAnswer();
}

void WebRequestQueue::TakeAnswer() {
    const std::shared_ptr<engine::WebRequest> answer = std::exchange(activeRequest, nullptr);
    const int status = answer->Status();
    if (status != -1 && answer->IsRetryable()) {
        engine::LogWarning(std::to_string(status) + " - retry");
        // The pauses grow from 5 to 10, 20, 40, 80, 160 and then 300 seconds, and start at 5 again
        // after a final answer.
        nextSendAt = engine::TheClock().SinceStart() + pause;
        pause = std::min(pause * 2, kLongestPause);
        return;
    }
    pause = kFirstPause;
    const WebRequestHandler handler = std::move(queue.front().handler);
    // Removed before the handler runs, which may add requests itself.
    queue.pop_front();
    handler(*answer);
}

}  // namespace velmora::util
