#pragma once

// Sends web requests one at a time and hands each answer to the one who asked.

#include <deque>
#include <functional>
#include <memory>

#include "engine/web/Web.h"

namespace velmora::util {

class WebRequestQueue {
public:
    /// Sends the request: [] { return Web::Current().Get(address); }
    using Request = std::function<std::shared_ptr<engine::WebRequest>()>;
    /// Gets the finished request, whether it was answered or not.
    using WebRequestHandler = engine::Callback<const engine::WebRequest&>;

    void AddRequest(Request request, WebRequestHandler handler) {
        queue.push_back({std::move(request), std::move(handler)});
    }
    /// To be called once a frame.
    void ProcessQueue();
    /// Those that wait and the one under way.
    int Count() const { return static_cast<int>(queue.size()) + (activeRequest ? 1 : 0); }

private:
    struct QueueEntry {
        Request request;
        WebRequestHandler handler;
    };

    std::deque<QueueEntry> queue;
    std::shared_ptr<engine::WebRequest> activeRequest;
    WebRequestHandler activeHandler;
};

}  // namespace velmora::util
