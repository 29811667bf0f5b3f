#pragma once

// Web requests that are sent one after another, each with a handler of its own for the response. When a
// gateway answers instead of the server (504 or 429), the request is sent again after a growing pause, and
// the handler isn't called. A failed connection isn't retried: the handler gets that response.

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
    /// Must be called once a frame.
    void ProcessQueue();
    /// The number of requests that are waiting or being sent.
    int Count() const { return static_cast<int>(queue.size()); }

private:
    struct QueueEntry {
        StartRequest request;
        WebRequestHandler handler;
    };
    void TakeAnswer();

    static constexpr double kFirstPause = 5, kLongestPause = 300;  // seconds

    std::deque<QueueEntry> queue;
    std::shared_ptr<engine::WebRequest> activeRequest;  // that of the first entry
    double pause = kFirstPause;
    double nextSendAt = 0;
};

}  // namespace velmora::util
