/*
 * Checks that events reach the handlers registered for their type, that the bus remembers the last
 * event of each type, and that values passed between scenes keep their type. A Listener counts
 * what it hears and can leave while an event is still being sent, which is the delicate case for
 * the bus. InterSceneContext is tested on its own: a value is given out only when asked for as the
 * type it was stored with.
 */
#include "core/events/EventBus.h"

#include <gtest/gtest.h>

#include "core/events/GameEvents.h"
#include "core/scene/InterSceneContext.h"

using velmora::eventbus::BossFightResultEvent;
using velmora::eventbus::BossHealthChangedEvent;

namespace velmora {
namespace {

struct Listener : engine::Living {
    explicit Listener(EventBus& bus) : bus(bus) {}
    // A new handler is built on each call, yet Unregister finds the registered one. Handlers must
    // therefore compare by object and method.
    EventBus::EventBusHandler<BossFightResultEvent> Handler() {
        return EventBus::EventBusHandler<BossFightResultEvent>::Of<&Listener::Hear>(this);
    }
    void Hear(const BossFightResultEvent& event) {
        // The bus has to store the event before it calls the handlers, so that a handler asking
        // for the last event gets the one it is hearing.
        EXPECT_EQ(bus.GetLastEvent<BossFightResultEvent>()->RepairKitCount, event.RepairKitCount);
        ++heard;
        // This changes the list of handlers while Send is going through it. The others must still
        // be called, none skipped.
        if (leaves) bus.Unregister<BossFightResultEvent>(Handler());
    }
    EventBus& bus;
    int heard = 0;
    bool leaves = false;
};

TEST(EventBus, ReachesAllHandlersOfThatType) {
    EventBus bus;
    Listener first(bus), second(bus);
    first.leaves = true;
    bus.Register<BossFightResultEvent>(first.Handler());
    bus.Register<BossFightResultEvent>(second.Handler());
    bus.Register<BossFightResultEvent>(second.Handler());
    bus.Send(BossFightResultEvent{true, 1});
    EXPECT_EQ(first.heard, 1);
    EXPECT_EQ(second.heard, 2) << "a handler registered twice is called twice, though another one leaves";
    // An event of another type must not raise the counts. Unregister then takes away one of the
    // two registrations of second, so the next event adds 1 to its 2.
    bus.Send(BossHealthChangedEvent{0.5});
    bus.Unregister<BossFightResultEvent>(second.Handler());
    bus.Send(BossFightResultEvent{false, 2});
    EXPECT_EQ(first.heard, 1);
    EXPECT_EQ(second.heard, 3);
}

TEST(EventBus, RemembersTheLastEventOfEachType) {
    EventBus bus;
    EXPECT_FALSE(bus.GetLastEvent<BossFightResultEvent>());
    bus.Send(BossFightResultEvent{false, 3});
    // Another type has its own place and doesn't push out the result event sent before.
    bus.Send(BossHealthChangedEvent{0.25});
    EXPECT_EQ(bus.GetLastEvent<BossFightResultEvent>()->RepairKitCount, 3);
    EXPECT_EQ(bus.GetLastEvent<BossHealthChangedEvent>()->Health, 0.25);
    bus.ClearLastEvents();
    EXPECT_FALSE(bus.GetLastEvent<BossFightResultEvent>());
    EXPECT_FALSE(bus.GetLastEvent<BossHealthChangedEvent>());
}

TEST(InterSceneContext, GivesValuesOfTheRightTypeOnly) {
    util::InterSceneContext context;
    context.Set("SYNC_AUTH", "GOOGLE");
    // The literal was stored as a std::string, not as a pointer, and a literal given as fallback
    // asks for the same type.
    EXPECT_EQ(context.Get<std::string>("SYNC_AUTH"), "GOOGLE");
    EXPECT_EQ(context.Get("SYNC_AUTH", "FACEBOOK"), "GOOGLE");
    EXPECT_EQ(context.Get("GAME_EVENT_ID", "none"), "none");
    EXPECT_TRUE(context.Get("SYNC_AUTH", true)) << "a text is no bool: the fallback counts";
    EXPECT_FALSE(context.Has<bool>("SYNC_AUTH"));
    // A key holds one value. The bool replaces the text, and the same question that fell back to
    // true above now finds false.
    context.Set("SYNC_AUTH", false);
    EXPECT_FALSE(context.Get("SYNC_AUTH", true));
    context.Clear("SYNC_AUTH");
    EXPECT_FALSE(context.Has("SYNC_AUTH"));
}

}  // namespace
}  // namespace velmora
