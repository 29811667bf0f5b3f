#pragma once

// A Callback is something to call later. One made from an object and a member function equals every other
// made from the same two, so that it can be taken off a list again; and it does nothing once its object
// is gone. An Event is a list of callbacks that are called in the order they were added.
//
//     wallet.CreditsChanged.Add<&CreditsUI::OnCreditsChanged>(this);
//     screen.FadeOut(Callback<>::Do(this, [=] { pool.Release(screen); }));

#include <cstddef>
#include <functional>
#include <memory>
#include <type_traits>
#include <vector>

#include "engine/Ref.h"

namespace engine {

template <class Member>
struct MemberOwner;
template <class T, class Member>
struct MemberOwner<Member T::*> {
    using Type = T;
};
/// The class that a pointer to a member belongs to.
template <auto Member>
using ClassOfMember = typename MemberOwner<decltype(Member)>::Type;

template <class... Args>
class Callback {
public:
    Callback() = default;
    Callback(std::nullptr_t) {}

    /// Calls a member function of a Living object. One that takes no arguments hears only that it happened.
    template <auto Member, class T>
    static Callback Of(T* object) {
        Callback result;
        result.object = object;
        result.life = LivingOf(object)->Life();
        result.bound = true;
        result.call = [](void* target, void*, Args... args) {
            if constexpr (std::is_invocable_v<decltype(Member), T*, Args...>)
                (static_cast<T*>(target)->*Member)(args...);
            else
                (static_cast<T*>(target)->*Member)();
        };
        return result;
    }

    /// The same, but only until that life ends, which may be before the object's own.
    template <auto Member, class T>
    static Callback Of(T* object, Liveness until) {
        Callback result = Of<Member>(object);
        result.life = std::move(until);
        return result;
    }

    /// Calls a free function.
    template <void (*Function)(Args...)>
    static Callback Of() {
        Callback result;
        result.call = [](void*, void*, Args... args) { Function(args...); };
        return result;
    }

    /// Calls a lambda while its owner lives. Equals only its own copies.
    template <class T, class F>
    static Callback Do(T* owner, F function) {
        Callback result = Do(std::move(function));
        result.life = LivingOf(owner)->Life();
        result.bound = true;
        return result;
    }

    /// Calls a lambda that needs nobody. Equals only its own copies.
    template <class F>
    static Callback Do(F function) {
        Callback result;
        result.state = std::make_shared<F>(std::move(function));
        result.call = [](void*, void* state, Args... args) { (*static_cast<F*>(state))(args...); };
        return result;
    }

    /// Does nothing when empty or when its object is gone.
    void operator()(Args... args) const {
        if (!CanCall()) return;
        const Callback kept = *this;  // the call may drop this very callback
        kept.call(kept.object, kept.state.get(), args...);
    }

    bool CanCall() const { return call && (!bound || life.IsAlive()); }
    explicit operator bool() const { return call != nullptr; }
    bool operator==(const Callback& other) const {
        // A new object may lie where one that is gone has lain.
        return object == other.object && call == other.call && state == other.state && life == other.life;
    }

private:
    void* object = nullptr;
    void (*call)(void*, void*, Args...) = nullptr;
    std::shared_ptr<void> state;
    Liveness life;
    bool bound = false;
};

/// Listeners are called at once, over a snapshot: one added during the call waits for the next, one removed
/// during the call is skipped. The event itself may end during the call.
template <class... Args>
class Event {
public:
    Event() : list(std::make_shared<List>()) {}
    Event(const Event&) : Event() {}  // listeners belong to one event, not to its copies
    Event& operator=(const Event&) { return *this; }

    void operator+=(Callback<Args...> listener) {
        // Before the list takes more room, it lets go of those whose objects are gone.
        if (list->listeners.size() == list->listeners.capacity() && list->raising == 0) list->CloseGaps();
        list->listeners.push_back(std::move(listener));
    }

    /// Calls that member function of the object while it lives.
    template <auto Member, class T>
    void Add(T* object) {
        *this += Callback<Args...>::template Of<Member>(object);
    }
    template <auto Member, class T>
    void Remove(T* object) {
        *this -= Callback<Args...>::template Of<Member>(object);
    }

    /// Removes one listener that equals this one, if there is any.
    void operator-=(const Callback<Args...>& listener) {
        for (size_t i = 0; i < list->listeners.size(); ++i) {
            if (!(list->listeners[i] == listener)) continue;
            Remove(i);
            return;
        }
    }

    void Clear() {
        for (size_t i = list->listeners.size(); i-- > 0;) Remove(i);
    }

    void operator()(Args... args) const {
        if (list->listeners.empty()) return;
        const std::shared_ptr<List> kept = list;
        ++kept->raising;
        for (size_t i = 0, count = kept->listeners.size(); i < count; ++i) {
            const Callback<Args...> listener = kept->listeners[i];
            listener(args...);
        }
        if (--kept->raising == 0 && kept->hasGaps) kept->CloseGaps();
    }

    bool HasListeners() const {
        for (const auto& listener : list->listeners)
            if (listener.CanCall()) return true;
        return false;
    }

private:
    struct List {
        std::vector<Callback<Args...>> listeners;
        int raising = 0;
        bool hasGaps = false;

        void CloseGaps() {
            std::erase_if(listeners, [](const auto& listener) { return !listener.CanCall(); });
            hasGaps = false;
        }
    };

    void Remove(size_t index) {
        list->listeners[index] = nullptr;
        list->hasGaps = true;
        if (list->raising == 0) list->CloseGaps();
    }

    std::shared_ptr<List> list;
};

}  // namespace engine
