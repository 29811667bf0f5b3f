#pragma once

// A condition answers whether something is true in the game right now: "sector >= 10". Designers use them to
// say when a promotion starts, which tutorial comes next or which balancing applies. Each kind can also be
// serialized to a SerializableData record, and reads the records of its older versions.

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "core/SerializableData.h"
#include "core/StoredKind.h"
#include "core/assets/WeakReference.h"

namespace velmora {

/// The kind of a condition, stored as the first number of its record.
enum class GameConditionType : int32_t {
    Tutorial = 1,
    Sector,
    Wallet,
    Objective,
    Ship,
    InstantBoost,
    ABGroup,
    Ability,
    Enemy,
    Variable,
    Promotion,
    Boss,
    RewardState,
    Or,
    Notification,
    LevelContext,
    Button,
    Screen,
    Lifecycle,
    DarkMatterBoost,
    Time,
    Event,
};

enum class GameConditionNumericComparator : int32_t { less, lessOrEqual, equals, greaterOrEqual, greater };
enum class GameConditionBooleanComparator : int32_t { isTrue, isFalse };
enum class GameConditionStringComparator : int32_t { Equals, NotEquals };

// The measured value is the left operand, the authored one the right. Unknown comparators are never true.

template <class Number>
bool eval(GameConditionNumericComparator comparator, Number measured, Number authored) {
    switch (comparator) {
        case GameConditionNumericComparator::less:
            return measured < authored;
        case GameConditionNumericComparator::lessOrEqual:
            return measured <= authored;
        case GameConditionNumericComparator::equals:
            return measured == authored;
        case GameConditionNumericComparator::greaterOrEqual:
            return measured >= authored;
        case GameConditionNumericComparator::greater:
            return measured > authored;
    }
    return false;
}

inline bool eval(GameConditionBooleanComparator comparator, bool value) {
    if (comparator == GameConditionBooleanComparator::isTrue) return value;
    return comparator == GameConditionBooleanComparator::isFalse && !value;
}

inline bool eval(GameConditionStringComparator comparator, const std::string& a, const std::string& b) {
    if (comparator == GameConditionStringComparator::Equals) return a == b;
    return comparator == GameConditionStringComparator::NotEquals && a != b;
}

/// The script that evaluates a condition. All other callers pass null.
class ConditionContext {
public:
    virtual ~ConditionContext() = default;
    /// The value of one of the script's variables.
    virtual std::optional<double> GetVariable(const std::string& name) const = 0;
    /// What the script's object has left of its health, from 0 to 1.
    virtual std::optional<double> HealthFraction() const = 0;
};

class IGameCondition : public engine::Living {
public:
    virtual bool Evaluate(const ConditionContext* context) const = 0;
    /// A record that starts with the condition's kind.
    virtual SerializableData Serialize() const = 0;
    /// Reads the values. The caller has already read the kind's number.
    virtual void Deserialize(SerializableData& record) = 0;
    /// A copy that hasn't received any events yet.
    virtual std::unique_ptr<IGameCondition> Clone() const = 0;
    /// Some kinds wait for events. They receive them only between these two calls.
    virtual void RegisterEvents() {}
    virtual void UnregisterEvents() {}
    virtual void AddWeakReferences(std::vector<AnyWeakReference>& references) const { (void)references; }
};

template <class Self, GameConditionType kind, int32_t currentVersion = 1>
using GameConditionKind = StoredKind<Self, IGameCondition, kind, currentVersion>;

}  // namespace velmora
