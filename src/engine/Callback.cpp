#include "engine/Callback.h"

#include <algorithm>

namespace engine {

bool AnyCallback::operator==(const AnyCallback& other) const {
    // Comparing addresses isn't enough: a new object may lie where a deleted one has lain.
    return object == other.object && call == other.call && state == other.state && life == other.life;
}

void Listeners::AddListener(AnyCallback listener) {
    // Before the vector grows, listeners whose objects are gone are removed.
    if (list->listeners.size() == list->listeners.capacity()) list->CloseGaps();
    list->listeners.push_back(std::move(listener));
}

void Listeners::RemoveListener(const AnyCallback& listener) {
    const auto found = std::ranges::find(list->listeners, listener);
    if (found == list->listeners.end()) return;
    *found = {};
    list->CloseGaps();
}

void Listeners::Clear() {
    std::ranges::fill(list->listeners, AnyCallback());
    list->CloseGaps();
}

bool Listeners::HasListeners() const {
    for (const AnyCallback& listener : list->listeners)
        if (listener.CanCall()) return true;
    return false;
}

void Listeners::List::CloseGaps() {
    hasGaps = raising > 0;  // operator() still iterates over them
    if (!hasGaps) std::erase_if(listeners, [](const AnyCallback& listener) { return !listener.CanCall(); });
}

}  // namespace engine
