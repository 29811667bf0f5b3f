#pragma once

// Passes events to all handlers of their type, so that senders and receivers needn't know each other. The bus
// also keeps the last event of each type until the scene changes, for code that asks for it later.

#include <memory>
#include <optional>
#include <vector>

#include "core/events/CallList.h"

namespace velmora {

class EventBus {
public:
    template <class T>
    using EventBusHandler = engine::Callback<const T&>;

    static EventBus& Instance() {
        static EventBus bus;
        return bus;
    }

    /// A handler that is registered twice is called twice.
    template <class T>
    void Register(EventBusHandler<T> handler) {
        Of<T>().handlers.Add(std::move(handler));
    }
    template <class T>
    void Unregister(const EventBusHandler<T>& handler) {
        Of<T>().handlers.Remove(handler);
    }
    /// Handlers that ask for the last event during the call get this one already.
    template <class T>
    void Send(const T& event) {
        Channel<T>& channel = Of<T>();
        channel.last = event;
        channel.handlers.Call(event);
    }

    template <class T>
    std::optional<T> GetLastEvent() {
        return Of<T>().last;
    }
    template <class T>
    void ClearLastEvent() {
        Of<T>().last.reset();
    }
    void ClearLastEvents() {
        for (const auto& channel : channels)
            if (channel) channel->ClearLast();
    }

private:
    struct AnyChannel {
        virtual ~AnyChannel() = default;
        virtual void ClearLast() = 0;
    };
    template <class T>
    struct Channel final : AnyChannel {
        void ClearLast() override { last.reset(); }
        CallList<const T&> handlers;
        std::optional<T> last;
    };

    template <class T>
    Channel<T>& Of() {
        static const size_t number = typeCount++;
        if (channels.size() <= number) channels.resize(number + 1);
        if (!channels[number]) channels[number] = std::make_unique<Channel<T>>();
        return static_cast<Channel<T>&>(*channels[number]);
    }

    static inline size_t typeCount = 0;
    std::vector<std::unique_ptr<AnyChannel>> channels;  // indexed by the number of the event type
};

}  // namespace velmora
