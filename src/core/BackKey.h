#pragma once

// The device's back key. Each dialog puts its own handler on top while it is on screen, and only the topmost
// hears the key. While screens are changing nobody does, or the key would close the wrong one.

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

    /// Before somebody hears the key.
    static engine::Event<>& Heard() {
        static engine::Event<> event;
        return event;
    }

    /// The key was pressed. False when nobody is there to hear it; then it is the application's.
    static bool Press() {
        if (holds > 0) return true;
        std::erase_if(handlers, [](const auto& handler) { return !handler.CanCall(); });
        if (handlers.empty()) return false;
        const engine::Callback<> topmost = handlers.back();
        Heard()();
        topmost();
        return true;
    }

    static bool IsHeld() { return holds > 0; }
    /// Nobody hears the key as long as one of these exists.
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
