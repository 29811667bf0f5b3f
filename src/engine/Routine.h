#pragma once

// Work that spans frames, written as if it ran in one go:
//
//     Routine Intro::Play() {
//         title.Show();
//         while (title.IsPlaying()) co_await EndOfFrame{};
//         co_await FadeOut();  // runs inline until it first waits
//     }
//
// A routine can also wait for a callback:
//
//     Answer<bool> leave;
//     OpenQuestion(leave);  // takes a Callback<bool>
//     if (co_await leave) Quit();
//
// Take arguments by value, since the caller may be gone when the routine goes on. Hand over records (structs
// without a constructor whose members need a destructor) as std::shared_ptr: GCC 12 destroys one twice when
// it is built for a call after co_await.

#include <coroutine>
#include <exception>
#include <tuple>
#include <type_traits>
#include <utility>

#include "engine/Callback.h"

namespace engine {

/// Waits until the end of this frame.
struct EndOfFrame {};

/// A result that arrives later. A routine that waits for it continues at the end of the frame in which it
/// arrives.
class Awaited : public Living {
public:
    bool HasCome() const { return hasCome; }

protected:
    bool hasCome = false;
};

/// The arguments of the first call of a callback; later calls are ignored. If the callback is never called,
/// the routine waits for ever, or until its component ends.
template <class... Values>
class Answer : public Awaited {
public:
    operator Callback<Values...>() { return Callback<Values...>::template Of<&Answer::Take>(this); }
    const std::tuple<Values...>& Get() const { return values; }

private:
    void Take(Values... given) {
        if (std::exchange(hasCome, true)) return;
        values = std::tuple<Values...>(std::move(given)...);
    }
    std::tuple<Values...> values;
};

template <class T>
inline constexpr bool kIsSafeArgument = !std::is_aggregate_v<T> || std::is_trivially_destructible_v<T>;

class [[nodiscard]] Routine {
public:
    struct promise_type {
        promise_type* outermost = this;
        promise_type* caller = nullptr;
        // Used in the outermost routine only: the innermost one, which continues next, and whether it waits.
        std::coroutine_handle<promise_type> running;
        bool waits = false;
        const Awaited* awaited = nullptr;

        /// The compiler constructs the promise from the routine's arguments.
        template <class... Arguments>
        explicit promise_type(const Arguments&...) {
            static_assert((kIsSafeArgument<Arguments> && ...),
                          "a record as an argument of a routine: see the top of this file");
        }
        promise_type() = default;

        Routine get_return_object() {
            return Routine(std::coroutine_handle<promise_type>::from_promise(*this));
        }
        std::suspend_always initial_suspend() noexcept { return {}; }
        auto final_suspend() noexcept {
            struct BackToCaller {
                bool await_ready() noexcept { return false; }
                void await_suspend(std::coroutine_handle<promise_type> ended) noexcept {
                    promise_type& promise = ended.promise();
                    promise.outermost->running =
                        promise.caller ? std::coroutine_handle<promise_type>::from_promise(*promise.caller)
                                       : nullptr;
                }
                void await_resume() noexcept {}
            };
            return BackToCaller{};
        }
        void return_void() {}
        void unhandled_exception() { std::terminate(); }

        auto await_transform(EndOfFrame) {
            outermost->waits = true;
            return std::suspend_always{};
        }
        /// One value comes as itself, several as a tuple.
        template <class... Values>
        auto await_transform(Answer<Values...>& answer) {
            struct Waiting {
                promise_type& outermost;
                Answer<Values...>& answer;
                bool await_ready() const { return answer.HasCome(); }
                void await_suspend(std::coroutine_handle<promise_type>) {
                    outermost.waits = true;
                    outermost.awaited = &answer;
                }
                auto await_resume() const {
                    if constexpr (sizeof...(Values) == 1)
                        return std::get<0>(answer.Get());
                    else if constexpr (sizeof...(Values) > 1)
                        return answer.Get();
                }
            };
            return Waiting{*outermost, answer};
        }
        struct Nested {
            Routine& inner;
            bool await_ready() { return !inner.handle || inner.handle.done(); }
            void await_suspend(std::coroutine_handle<promise_type> caller) {
                promise_type& promise = inner.handle.promise();
                promise.caller = &caller.promise();
                promise.outermost = caller.promise().outermost;
                promise.outermost->running = inner.handle;
            }
            void await_resume() {}
        };
        Nested await_transform(Routine&& inner) { return Nested{inner}; }
        Nested await_transform(Routine& inner) { return Nested{inner}; }
    };

    Routine() = default;
    Routine(Routine&& other) noexcept : handle(std::exchange(other.handle, nullptr)) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(handle, other.handle);
        return *this;
    }
    ~Routine() {
        if (handle) handle.destroy();
    }

    /// Runs until the routine waits for the end of the frame or for an answer, or ends. True while there is
    /// more to do.
    bool Run() {
        if (IsDone()) return false;
        promise_type& promise = handle.promise();
        if (promise.awaited && !promise.awaited->HasCome()) return true;
        promise.awaited = nullptr;
        if (!promise.running) promise.running = handle;
        promise.waits = false;
        while (!promise.waits && promise.running) promise.running.resume();
        return !IsDone();
    }
    bool IsDone() const { return !handle || handle.done(); }

private:
    explicit Routine(std::coroutine_handle<promise_type> handle) : handle(handle) {}
    std::coroutine_handle<promise_type> handle;
};

/// Runs a routine to its end at once, without frames in between. If the routine waits for an answer that only
/// a later frame brings, this never returns.
inline void RunToEnd(Routine routine) {
    while (routine.Run()) {
    }
}

}  // namespace engine
