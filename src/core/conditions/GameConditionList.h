#pragma once

// Conditions that must all be true. In authored files they are one sentence, or a list of them:
//
//     "Condition": "sector >= 10 and (dimension >= 2 or tutorial(JUMP_SEEN))"
//
// ConditionText.cpp lists all the words.

#include <memory>
#include <string>
#include <vector>

#include "core/conditions/GameCondition.h"
#include "engine/Fields.h"

namespace velmora {

class GameConditionList {
public:
    GameConditionList() = default;
    /// Clones the conditions. The clones haven't received any events yet.
    GameConditionList(const GameConditionList& other);
    GameConditionList(GameConditionList&&) = default;
    GameConditionList& operator=(GameConditionList other) noexcept;

    /// True when it is empty.
    bool Evaluate(const ConditionContext* context = nullptr) const;
    void RegisterEvents();
    void UnregisterEvents();
    std::vector<AnyWeakReference> GetWeakReferences() const;

    /// Writes the list into its owner's record.
    void SerializeTo(SerializableData& record) const;
    void DeserializeFrom(SerializableData& record);

    std::vector<std::unique_ptr<IGameCondition>> Conditions;
    mutable std::string UniqueId;  // made when the list is first stored
};

/// A new condition with nothing set; none for a number that is no kind.
std::unique_ptr<IGameCondition> lookupGameCondition(GameConditionType kind);
/// Reads a stored condition, its kind included; none when that is unknown.
std::unique_ptr<IGameCondition> ReadCondition(SerializableData record);

}  // namespace velmora

template <>
struct engine::FieldTraits<velmora::GameConditionList>
    : engine::PlainFieldTraits<velmora::GameConditionList> {
    static void Read(velmora::GameConditionList& field, const Json& json, FieldReader& reader);
    /// Conditions are only read from JSON, never written.
    static Json Write(const velmora::GameConditionList&) { return {}; }
};
