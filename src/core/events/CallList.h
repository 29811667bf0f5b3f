#pragma once

// Callbacks that are called in the order they were added. Unlike the listeners of an engine::Event, those
// added during a call still take part in it. A list must outlive its calls.

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/Callback.h"

namespace velmora {

template <class... Args>
class CallList {
public:
    using Listener = engine::Callback<Args...>;

    void Add(Listener listener) { listeners.push_back(std::move(listener)); }
    bool Has(const Listener& listener) const {
        return std::find(listeners.begin(), listeners.end(), listener) != listeners.end();
    }
    /// Removes one that equals this one, if there is any.
    void Remove(const Listener& listener) {
        const auto found = std::find(listeners.begin(), listeners.end(), listener);
        if (found == listeners.end()) return;
        if (calls == 0)
            listeners.erase(found);
        else
            *found = nullptr;  // erasing it would make the running call skip the next one
    }

    void Call(Args... args) {
        ++calls;
        for (size_t i = 0; i < listeners.size(); ++i) {
            const Listener listener = listeners[i];
            if (listener.CanCall())
                listener(args...);
            else
                listeners[i] = nullptr;
        }
        if (--calls == 0) std::erase_if(listeners, [](const Listener& listener) { return !listener; });
    }

    /// Empties the list first: each is called once, and those added meanwhile wait for the next call.
    void CallAndForget(Args... args) {
        if (listeners.empty()) return;
        std::vector<Listener> taken = std::exchange(listeners, std::move(spare));
        for (const Listener& listener : taken) listener(args...);
        taken.clear();
        spare = std::move(taken);  // keeps the memory for the next call
    }

private:
    std::vector<Listener> listeners;
    std::vector<Listener> spare;
    int calls = 0;
};

}  // namespace velmora
