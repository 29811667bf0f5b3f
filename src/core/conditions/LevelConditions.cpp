/*
 * Compares the state of the running level with the values stored in each condition. Enemy health
 * and variables come from the context that the caller passes, abilities and the sector state from
 * the current LevelWorld, the boss's health from events. A source that is missing makes the
 * condition false before eval is asked, so no comparator can turn missing data into a match.
 */
#include "core/conditions/LevelConditions.h"

#include "core/conditions/ConditionWorld.h"
#include "core/events/EventBus.h"

namespace velmora {

using eventbus::BossHealthChangedEvent;

bool AbilityCondition::Evaluate(const ConditionContext*) const {
    const LevelWorld* level = LevelWorld::Current.Get();
    if (!level) return false;
    return eval(BooleanComp, level->AbilityInSlot(Slot) == (Ability ? Ability->Id : std::string()));
}

bool EnemyCondition::Evaluate(const ConditionContext* context) const {
    if (!context || ConditionType != EnemyConditionType::Health) return false;
    const auto health = context->HealthFraction();
    return health && eval(Comp, *health, Value);
}

bool ContextVariableCondition::Evaluate(const ConditionContext* context) const {
    const auto variable = context ? context->GetVariable(VariableName) : std::nullopt;
    return variable && eval(Comp, *variable, Value);
}

bool BossCondition::Evaluate(const ConditionContext*) const {
    // While registered, the condition stays false until a first event has reached it, even if the
    // bus still holds an older one.
    if (listeningToEventBus) return health && eval(Comp, *health, DoubleValue);
    const auto last = EventBus::Instance().GetLastEvent<BossHealthChangedEvent>();
    return last && eval(Comp, last->Health, DoubleValue);
}

void BossCondition::RegisterEvents() {
    EventBus::Instance().Register<BossHealthChangedEvent>(
        engine::Callback<const BossHealthChangedEvent&>::Of<&BossCondition::OnHealthChanged>(this));
    listeningToEventBus = true;
}

void BossCondition::UnregisterEvents() {
    EventBus::Instance().Unregister<BossHealthChangedEvent>(
        engine::Callback<const BossHealthChangedEvent&>::Of<&BossCondition::OnHealthChanged>(this));
    listeningToEventBus = false;
}

bool LevelContextCondition::Evaluate(const ConditionContext*) const {
    const LevelWorld* level = LevelWorld::Current.Get();
    return level && level->SectorState() == State;
}

void LevelContextCondition::Deserialize(SerializableData& record) {
    if (record.Version() > 1) return StoredKind::Deserialize(record);
    // The oldest records have other numbers for the states.
    constexpr LevelState states[] = {LevelState::Init, LevelState::BossLethalDamage, LevelState::BossLost,
                                     LevelState::BossWon};
    const int32_t old = record.ReadInt();
    // Old number 2 becomes BossLost, for example. A number outside 0 to 3 leaves State as it was,
    // which keeps the index inside the table.
    if (old >= 0 && old < 4) State = states[old];
}

}  // namespace velmora
