#pragma once

// A Callback is something to call later. One made from an object and a member function equals every other
// made from the same two, so that it can be taken off a list again; and it does nothing once its object
// is gone. An Event is a list of callbacks that are called in the order they were added.
//
//     button.Clicked.Add<&Toggle::Turn>(this);
//     screen.FadeOut(Callback<>::Do(this, [=] { pool.Release(screen); }));

#include <cstddef>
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

/// The part of a Callback that doesn't depend on its arguments' types.
class AnyCallback {
public:
    bool CanCall() const { return call && (!bound || life.IsAlive()); }
    explicit operator bool() const { return call != nullptr; }
    bool operator==(const AnyCallback& other) const;

protected:
    void* object = nullptr;
    void (*call)() = nullptr;  // cast back to Callback::Call before it is called
    std::shared_ptr<void> state;
    Liveness life;
    bool bound = false;
};

template <class... Args>
class Event;

template <class... Args>
class Callback : public AnyCallback {
public:
    Callback() = default;
    Callback(std::nullptr_t) {}

    /// Calls a member function of a Living object. One without parameters is called without the arguments.
    template <auto Member, class T>
    static Callback Of(T* object) {
        Callback result;
        result.object = object;
        result.life = LivingOf(object)->Life();
        result.bound = true;
        result.SetCall([](void* target, void*, Args... args) {
            if constexpr (std::is_invocable_v<decltype(Member), T*, Args...>)
                (static_cast<T*>(target)->*Member)(args...);
            else
                (static_cast<T*>(target)->*Member)();
        });
        return result;
    }

    /// The same, but can only be called until the given life ends, which may be before the object's own.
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
        result.SetCall([](void*, void*, Args... args) { Function(args...); });
        return result;
    }

    /// Calls a lambda while its owner lives. One without parameters is called without the arguments. Equals
    /// only its own copies.
    template <class T, class F>
    static Callback Do(T* owner, F function) {
        Callback result = Do(std::move(function));
        result.life = LivingOf(owner)->Life();
        result.bound = true;
        return result;
    }

    /// Calls a lambda that has no owner. Equals only its own copies.
    template <class F>
    static Callback Do(F function) {
        Callback result;
        result.state = std::make_shared<F>(std::move(function));
        result.SetCall([](void*, void* state, Args... args) {
            if constexpr (std::is_invocable_v<F&, Args&...>)
                (*static_cast<F*>(state))(args...);
            else
                (*static_cast<F*>(state))();
        });
        return result;
    }

    /// Does nothing when empty or when its object is gone.
    void operator()(Args... args) const {
        if (!CanCall()) return;
        const Callback kept = *this;  // the call may drop this very callback
        reinterpret_cast<Call>(kept.call)(kept.object, kept.state.get(), args...);
    }

private:
    friend class Event<Args...>;
    explicit Callback(const AnyCallback& known) : AnyCallback(known) {}

    using Call = void (*)(void* object, void* state, Args...);
    void SetCall(Call made) { call = reinterpret_cast<void (*)()>(made); }
};

/// The part of an Event that doesn't depend on its arguments' types.
class Listeners {
public:
    Listeners() : list(std::make_shared<List>()) {}
    Listeners(const Listeners&) : Listeners() {}  // listeners belong to one event, not to its copies
    Listeners& operator=(const Listeners&) { return *this; }

    void Clear();
    bool HasListeners() const;

protected:
    struct List {
        std::vector<AnyCallback> listeners;
        int raising = 0;
        bool hasGaps = false;
        /// Removes listeners that can't be called any more; while the event is being raised, only afterwards.
        void CloseGaps();
    };
    void AddListener(AnyCallback listener);
    void RemoveListener(const AnyCallback& listener);

    std::shared_ptr<List> list;
};

/// Raising an event calls its listeners synchronously. A listener added during the call is first called the
/// next time; one removed during the call is skipped. The event itself may be deleted during the call.
template <class... Args>
class Event : public Listeners {
public:
    void operator+=(Callback<Args...> listener) { AddListener(std::move(listener)); }
    /// Removes one listener that equals this one, if there is any.
    void operator-=(const Callback<Args...>& listener) { RemoveListener(listener); }

    /// Calls that member function of the object while it lives.
    template <auto Member, class T>
    void Add(T* object) {
        *this += Callback<Args...>::template Of<Member>(object);
    }
    /// Calls that lambda while the owner lives.
    template <class T, class F>
    void Add(T* owner, F function) {
        *this += Callback<Args...>::Do(owner, std::move(function));
    }
    template <auto Member, class T>
    void Remove(T* object) {
        *this -= Callback<Args...>::template Of<Member>(object);
    }
    /// For listeners that may have been added before: objects from a pool keep theirs, and the game can start
    /// anew in the same process.
    template <auto Member, class T>
    void AddOnce(T* object) {
        Remove<Member>(object);
        Add<Member>(object);
    }

    void operator()(Args... args) const {
        if (list->listeners.empty()) return;
        const std::shared_ptr<List> kept = list;
        ++kept->raising;
        for (size_t i = 0, count = kept->listeners.size(); i < count; ++i) {
            const Callback<Args...> listener(kept->listeners[i]);  // safe: += takes no other type
            listener(args...);
        }
        if (--kept->raising == 0 && kept->hasGaps) kept->CloseGaps();
    }
};

}  // namespace engine
