#include "engine/Callback.h"

namespace engine {

bool AnyCallback::operator==(const AnyCallback& other) const {
    // A new object may lie where one that is gone has lain.
    return object == other.object && call == other.call && state == other.state && life == other.life;
}

void Listeners::AddListener(AnyCallback listener) {
    // Before the list takes more room, it lets go of those whose objects are gone.
    if (list->listeners.size() == list->listeners.capacity() && list->raising == 0) list->CloseGaps();
    list->listeners.push_back(std::move(listener));
}

void Listeners::RemoveListener(const AnyCallback& listener) {
    for (size_t i = 0; i < list->listeners.size(); ++i)
        if (list->listeners[i] == listener) return RemoveAt(i);
}

void Listeners::RemoveAt(size_t index) {
    list->listeners[index] = {};
    list->hasGaps = true;
    if (list->raising == 0) list->CloseGaps();
}

void Listeners::Clear() {
    std::ranges::fill(list->listeners, AnyCallback());
    list->hasGaps = true;
    if (list->raising == 0) list->CloseGaps();
}

bool Listeners::HasListeners() const {
    for (const AnyCallback& listener : list->listeners)
        if (listener.CanCall()) return true;
    return false;
}

void Listeners::List::CloseGaps() {
    std::erase_if(listeners, [](const AnyCallback& listener) { return !listener.CanCall(); });
    hasGaps = false;
}

}  // namespace engine
