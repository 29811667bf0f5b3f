/*
 * Evaluates conditions in two ways. Those about rewards and notifications remember the last event
 * that reached them between RegisterEvents and UnregisterEvents; those about screens, the state of
 * the application and time ask the ScreenWorld or the clock at the moment of Evaluate. OrCondition
 * has no state besides its lists and passes each call on to them.
 */
#include "core/conditions/ApplicationConditions.h"

#include "core/conditions/ConditionWorld.h"
#include "core/events/EventBus.h"

namespace velmora {

using engine::Callback;
using eventbus::NotificationEvent;
using eventbus::RewardStateEvent;

bool RewardStateCondition::Evaluate(const ConditionContext*) const {
    switch (RewardState) {
        case RewardStates::Done:
            // Before the first event currentState is empty, which equals no state, so the answer
            // is false.
            return currentState == RewardAnimOrder::Done;
        case RewardStates::ShipPart:
            return currentState == RewardAnimOrder::ShipPart;
    }
    return false;
}

void RewardStateCondition::RegisterEvents() {
    EventBus::Instance().Register<RewardStateEvent>(
        Callback<const RewardStateEvent&>::Of<&RewardStateCondition::OnRewardState>(this));
}

void RewardStateCondition::UnregisterEvents() {
    // No handle of the registration is kept, so this must name the same method and object as
    // RegisterEvents.
    EventBus::Instance().Unregister<RewardStateEvent>(
        Callback<const RewardStateEvent&>::Of<&RewardStateCondition::OnRewardState>(this));
}

bool OrCondition::Evaluate(const ConditionContext* context) const {
    // Without any list the answer is false.
    return std::any_of(Lists.begin(), Lists.end(), [&](const auto& list) { return list.Evaluate(context); });
}

void OrCondition::Deserialize(SerializableData& record) {
    if (record.Version() > 1) return StoredKind::Deserialize(record);
    Lists.assign(2, {});  // the oldest records always have two lists, and no count
    // The lists follow one another in the record, so they must be read in this order.
    for (GameConditionList& list : Lists) list.DeserializeFrom(record);
}

void OrCondition::RegisterEvents() {
    // Conditions inside an "or" may depend on events too; without this call they would never hear
    // of them.
    for (GameConditionList& list : Lists) list.RegisterEvents();
}

void OrCondition::UnregisterEvents() {
    for (GameConditionList& list : Lists) list.UnregisterEvents();
}

void OrCondition::AddWeakReferences(std::vector<AnyWeakReference>& references) const {
    for (const GameConditionList& list : Lists)
        for (const auto& condition : list.Conditions) condition->AddWeakReferences(references);
}

void NotificationCondition::RegisterEvents() {
    EventBus::Instance().Register<NotificationEvent>(
        Callback<const NotificationEvent&>::Of<&NotificationCondition::OnNotification>(this));
}

void NotificationCondition::UnregisterEvents() {
    EventBus::Instance().Unregister<NotificationEvent>(
        Callback<const NotificationEvent&>::Of<&NotificationCondition::OnNotification>(this));
}

bool ScreenCondition::Evaluate(const ConditionContext*) const {
    const ScreenWorld* screens = ScreenWorld::Current.Get();
    const auto shown = screens ? screens->CurrentScreenId(Type) : std::nullopt;
    // Without a ScreenWorld or an id from it the answer is false whatever Comp asks for, so even
    // "is not this screen" fails then.
    return shown && eval(Comp, *shown == ScreenReference.PrefetchableId());
}

bool LifecycleCondition::Evaluate(const ConditionContext*) const {
    const ScreenWorld* screens = ScreenWorld::Current.Get();
    return screens && screens->State() == State;
}

bool TimeCondition::Evaluate(const ConditionContext*) const {
    using util::DateTimeUtil::ToUnixtime;
    const engine::Clock& clock = engine::TheClock();
    // Time has no zone of its own: LocalTime decides whether it is compared with the local or the
    // UTC clock.
    return eval(Comp, ToUnixtime(LocalTime ? clock.LocalNow() : clock.UtcNow()), ToUnixtime(Time));
}

}  // namespace velmora
