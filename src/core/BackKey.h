#pragma once

// The device's back key. Each dialog adds its own handler while it is on screen, and only the latest one is
// called. While screens are changing none is, or the key would close the wrong screen.

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/Callback.h"

namespace velmora {

class BackKey {
public:
    static void RegisterCallback(engine::Callback<> handler) { handlers.push_back(std::move(handler)); }
    static void UnregisterCallback(const engine::Callback<>& handler) {
        const auto found = std::find(handlers.begin(), handlers.end(), handler);
        if (found != handlers.end()) handlers.erase(found);
    }

    /// Raised before a handler is called.
    static engine::Event<>& Heard() {
        static engine::Event<> event;
        return event;
    }

    /// The key was pressed. False when there is no handler: then the application must react.
    static bool Press() {
        if (holds > 0) return true;
        if (handlers.empty()) return false;
        const engine::Callback<> topmost = handlers.back();
        Heard()();
        topmost();
        return true;
    }

    /// No handler is called as long as one of these exists.
    class Hold {
    public:
        Hold() { ++holds; }
        ~Hold() { --holds; }
        Hold(const Hold&) = delete;
        Hold& operator=(const Hold&) = delete;
    };

private:
    static inline std::vector<engine::Callback<>> handlers;  // the latest last
    static inline int holds = 0;
};

}  // namespace velmora
