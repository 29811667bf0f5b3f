/*
 * Pairs each condition's stored settings with the test that uses them. A class passes itself and
 * its GameConditionType to GameConditionKind, lists its stored members in Fields and compares them
 * with the live value in Evaluate. BossCondition also keeps a value between calls, which its event
 * callback fills. LevelContextCondition is at record version 2 and translates older records
 * itself.
 */
#pragma once

// Conditions about the running level: the script that evaluates them, its enemy, the boss, the abilities in
// the slots.

#include "core/GameStates.h"
#include "core/conditions/GameCondition.h"
#include "core/config/ship/PlayerShipAbilityConfig.h"
#include "core/events/GameEvents.h"

namespace velmora {

class AbilityCondition : public GameConditionKind<AbilityCondition, GameConditionType::Ability> {
public:
    enum class AbilityConditionType : int32_t { AssignedAbility };

    /// An empty slot equals a condition without an ability.
    bool Evaluate(const ConditionContext* context) const override;
    // The comma operator runs these calls from left to right, so the visitor meets the members in
    // this order.
    void Fields(auto& f) { f(ConditionType), f(Slot), f(BooleanComp), f(Ability); }

    AbilityConditionType ConditionType{};
    int32_t Slot = 0;
    GameConditionBooleanComparator BooleanComp{};
    std::shared_ptr<PlayerShipAbilityConfig> Ability;
};

class EnemyCondition : public GameConditionKind<EnemyCondition, GameConditionType::Enemy> {
public:
    enum class EnemyConditionType : int32_t { Health };

    bool Evaluate(const ConditionContext* context) const override;
    void Fields(auto& f) { f(ConditionType), f(Comp), f(Value); }

    EnemyConditionType ConditionType{};
    GameConditionNumericComparator Comp{};
    // Compared with the context's HealthFraction, so it is a share of the health and not a number
    // of points.
    double Value = 0;
};

// The variable is looked up by name in the caller's context; without a context or such a variable
// the condition is false.
class ContextVariableCondition
    : public GameConditionKind<ContextVariableCondition, GameConditionType::Variable> {
public:
    bool Evaluate(const ConditionContext* context) const override;
    void Fields(auto& f) { f(VariableName), f(Comp), f(Value); }

    std::string VariableName;
    GameConditionNumericComparator Comp{};
    double Value = 0;
};

class BossCondition : public GameConditionKind<BossCondition, GameConditionType::Boss> {
public:
    enum class BossConditionType : int32_t { BossHealth };

    /// Between RegisterEvents and UnregisterEvents only events that the condition received itself count,
    /// otherwise the event bus's last one.
    bool Evaluate(const ConditionContext* context) const override;
    void RegisterEvents() override;
    void UnregisterEvents() override;
    void Fields(auto& f) { f(ConditionType), f(Comp), f(DoubleValue); }

    BossConditionType ConditionType{};
    GameConditionNumericComparator Comp{};
    double DoubleValue = 0;

private:
    void OnHealthChanged(const eventbus::BossHealthChangedEvent& event) { health = event.Health; }
    // Empty until OnHealthChanged runs for the first time, which Evaluate treats as false.
    std::optional<double> health;
    // Decides where Evaluate looks: at health when true, at the bus's last event when false.
    bool listeningToEventBus = false;
};

class LevelContextCondition
    : public GameConditionKind<LevelContextCondition, GameConditionType::LevelContext, 2> {
public:
    bool Evaluate(const ConditionContext* context) const override;
    void Deserialize(SerializableData& record) override;
    void Fields(auto& f) { f(State); }

    LevelState State{};
};

}  // namespace velmora
