#pragma once

// Conditions about the application around the game: its screens, rewards that are shown, the clock and
// events; and the one that joins others with "or".

#include "core/GameStates.h"
#include "core/conditions/GameCondition.h"
#include "core/conditions/GameConditionList.h"
#include "core/config/events/EventConfig.h"
#include "core/events/GameEvents.h"

namespace velmora {

/// Whether this was the last state that a reward sequence has reached since RegisterEvents.
class RewardStateCondition
    : public GameConditionKind<RewardStateCondition, GameConditionType::RewardState, 2> {
public:
    enum class RewardStates : int32_t { Done, ShipPart };

    bool Evaluate(const ConditionContext* context) const override;
    void RegisterEvents() override;
    void UnregisterEvents() override;
    void Fields(auto& f) {
        f(State);
        if (f.Version() >= 2) f(RewardState);
    }

    RewardAnimOrder State{};  // stored, but not used
    RewardStates RewardState{};

private:
    void OnRewardState(const eventbus::RewardStateEvent& event) { currentState = event.State; }
    std::optional<RewardAnimOrder> currentState;
};

/// True when any of its lists is.
class OrCondition : public GameConditionKind<OrCondition, GameConditionType::Or, 2> {
public:
    bool Evaluate(const ConditionContext* context) const override;
    void Deserialize(SerializableData& record) override;
    void RegisterEvents() override;
    void UnregisterEvents() override;
    void AddWeakReferences(std::vector<AnyWeakReference>& references) const override;
    void Fields(auto& f) { f(Lists); }

    std::vector<GameConditionList> Lists;
};

/// Whether any condition of that class fits, also one within an "or". For the content check.
template <class Condition>
bool AnyCondition(const GameConditionList& list, const auto& fits) {
    return std::ranges::any_of(list.Conditions, [&](const auto& condition) {
        if (const auto* either = dynamic_cast<const OrCondition*>(condition.get()))
            return std::ranges::any_of(either->Lists,
                                       [&](const auto& one) { return AnyCondition<Condition>(one, fits); });
        const auto* asked = dynamic_cast<const Condition*>(condition.get());
        return asked && fits(*asked);
    });
}

/// Whether this was the last notification that was tapped since RegisterEvents.
class NotificationCondition
    : public GameConditionKind<NotificationCondition, GameConditionType::Notification> {
public:
    bool Evaluate(const ConditionContext*) const override { return currentNotification == Notification; }
    void RegisterEvents() override;
    void UnregisterEvents() override;
    void Fields(auto& f) { f(Notification); }

    NotificationType Notification{};

private:
    void OnNotification(const eventbus::NotificationEvent& event) {
        currentNotification = event.Notification;
    }
    std::optional<NotificationType> currentNotification;
};

class ScreenCondition : public GameConditionKind<ScreenCondition, GameConditionType::Screen, 2> {
public:
    /// A layer without a screen equals an empty reference.
    bool Evaluate(const ConditionContext* context) const override;
    void AddWeakReferences(std::vector<AnyWeakReference>& references) const override {
        references.push_back(ScreenReference);
    }
    void Fields(auto& f) {
        f(Type);
        std::shared_ptr<engine::Asset> formerScreen;
        if (f.Version() < 2) f(formerScreen);
        f(Comp);
        if (f.Version() >= 2) f(ScreenReference);
    }

    ScreenType Type{};
    WeakPrefetchableReference ScreenReference;
    GameConditionBooleanComparator Comp{};
};

class LifecycleCondition : public GameConditionKind<LifecycleCondition, GameConditionType::Lifecycle> {
public:
    bool Evaluate(const ConditionContext* context) const override;
    void Fields(auto& f) { f(State); }

    LifecycleState State{};
};

class TimeCondition : public GameConditionKind<TimeCondition, GameConditionType::Time> {
public:
    bool Evaluate(const ConditionContext* context) const override;
    void Fields(auto& f) {
        if (f.Version() == 1) f(LocalTime), f(Time), f(Comp);
    }

    bool LocalTime = false;
    engine::DateTime Time;  // stored in whole seconds
    GameConditionNumericComparator Comp{};
};

class EventCondition : public GameConditionKind<EventCondition, GameConditionType::Event> {
public:
    bool Evaluate(const ConditionContext*) const override { return Event && Event->IsActive() == IsActive; }
    void Fields(auto& f) {
        if (f.Version() == 1) f(IsActive), f(Event);
    }

    bool IsActive = false;
    std::shared_ptr<EventConfig> Event;
};

}  // namespace velmora
