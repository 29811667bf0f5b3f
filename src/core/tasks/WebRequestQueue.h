#pragma once

// Web requests that are sent one after another, each with a handler of its own for the answer. When a gateway
// answers in the server's place, the same request is sent again, after a pause that grows; its handler never
// hears of that. It does hear of a line that is cut.

#include <deque>
#include <functional>
#include <memory>

#include "engine/web/Web.h"

namespace velmora::util {

class WebRequestQueue {
public:
    using StartRequest = std::function<std::shared_ptr<engine::WebRequest>()>;
    using WebRequestHandler = std::function<void(const engine::WebRequest&)>;

    void AddRequest(StartRequest request, WebRequestHandler handler) {
        queue.push_back({std::move(request), std::move(handler)});
    }
    /// Once a frame.
    void ProcessQueue();
    /// Those that wait and the one on its way.
    int Count() const { return static_cast<int>(queue.size()); }

private:
    struct QueueEntry {
        StartRequest request;
        WebRequestHandler handler;
    };
    void TakeAnswer();

    static constexpr double kFirstPause = 5, kLongestPause = 300;  // seconds

    std::deque<QueueEntry> queue;
    std::shared_ptr<engine::WebRequest> activeRequest;  // the first one's
    double pause = kFirstPause;
    double nextSendAt = 0;
};

}  // namespace velmora::util
