/*
 * Evaluates, copies and stores a group of conditions. SerializeTo nests each condition's own
 * record in the owner's, and DeserializeFrom hands these records one by one to ReadCondition. That
 * reads the kind's number, gets an empty object from lookupGameCondition and lets it read the
 * remaining values. Values are read in the order in which they were written, so both sides must
 * change together.
 */
#include "core/conditions/GameConditionList.h"

#include <algorithm>

#include "core/conditions/ApplicationConditions.h"
#include "core/conditions/LevelConditions.h"
#include "core/conditions/PlayerConditions.h"
#include "engine/Guid.h"

namespace velmora {

namespace {

// Stored lists begin with this text. If it changed, DeserializeFrom would no longer recognize them
// and would take the marker for the count.
constexpr const char* kListMarker = "##conditionlist_v2##";

}  // namespace

// The copy shares the id if there is one already. If not, each of the two makes its own when it is
// first stored.
GameConditionList::GameConditionList(const GameConditionList& other) : UniqueId(other.UniqueId) {
    Conditions.reserve(other.Conditions.size());
    for (const auto& condition : other.Conditions) Conditions.push_back(condition->Clone());
}

// The parameter is already a clone or a moved list, so swapping is enough, even for
// self-assignment. The old conditions are destroyed with the parameter. No events are registered
// or unregistered here.
GameConditionList& GameConditionList::operator=(GameConditionList other) noexcept {
    std::swap(Conditions, other.Conditions);
    std::swap(UniqueId, other.UniqueId);
    return *this;
}

// Stops at the first false condition; those after it aren't evaluated.
bool GameConditionList::Evaluate(const ConditionContext* context) const {
    return std::all_of(Conditions.begin(), Conditions.end(),
                       [&](const auto& condition) { return condition->Evaluate(context); });
}

void GameConditionList::RegisterEvents() {
    for (const auto& condition : Conditions) condition->RegisterEvents();
}

void GameConditionList::UnregisterEvents() {
    for (const auto& condition : Conditions) condition->UnregisterEvents();
}

std::vector<AnyWeakReference> GameConditionList::GetWeakReferences() const {
    std::vector<AnyWeakReference> references;
    for (const auto& condition : Conditions) condition->AddWeakReferences(references);
    return references;
}

void GameConditionList::SerializeTo(SerializableData& record) const {
    // Made only once, so storing the list again keeps its id.
    if (UniqueId.empty()) UniqueId = engine::NewGuid();
    record.PushString(kListMarker);
    record.PushString(UniqueId);
    // Two conditions give: marker, id, 2, record, record.
    record.PushInt(static_cast<int32_t>(Conditions.size()));
    for (const auto& condition : Conditions) record.PushSerializableData(condition->Serialize());
}

void GameConditionList::DeserializeFrom(SerializableData& record) {
    Conditions.clear();
    // Only peeks, because in a list without the marker this first value is the count, which must
    // still be there for the loop.
    if (record.Peekstring() == kListMarker) {  // the oldest lists have neither marker nor id
        record.ReadString();
        UniqueId = record.ReadString();
    }
    // An unknown kind is left out, but its nested record has been taken, so the next one is read
    // from the right place. A count of 0 or less reads nothing.
    for (int32_t count = record.ReadInt(); count > 0; --count)
        if (auto condition = ReadCondition(record.ReadSerializableData()))
            Conditions.push_back(std::move(condition));
}

std::unique_ptr<IGameCondition> ReadCondition(SerializableData record) {
    // The kind is the first value, so reading must start at the front.
    record.ResetReader();
    auto condition = lookupGameCondition(static_cast<GameConditionType>(record.ReadInt()));
    if (condition) condition->Deserialize(record);
    return condition;
}

// A new kind needs a case here, or its stored conditions are dropped on reading.
std::unique_ptr<IGameCondition> lookupGameCondition(GameConditionType kind) {
    switch (kind) {
        case GameConditionType::Tutorial:
            return std::make_unique<TutorialCondition>();
        case GameConditionType::Sector:
            return std::make_unique<SectorCondition>();
        case GameConditionType::Wallet:
            return std::make_unique<WalletCondition>();
        case GameConditionType::Objective:
            return std::make_unique<ObjectiveCondition>();
        case GameConditionType::Ship:
            return std::make_unique<ShipCondition>();
        case GameConditionType::InstantBoost:
            return std::make_unique<InstantBoostCondition>();
        case GameConditionType::ABGroup:
            return std::make_unique<ABGroupCondition>();
        case GameConditionType::Ability:
            return std::make_unique<AbilityCondition>();
        case GameConditionType::Enemy:
            return std::make_unique<EnemyCondition>();
        case GameConditionType::Variable:
            return std::make_unique<ContextVariableCondition>();
        case GameConditionType::Promotion:
            return std::make_unique<PromoCondition>();
        case GameConditionType::Boss:
            return std::make_unique<BossCondition>();
        case GameConditionType::RewardState:
            return std::make_unique<RewardStateCondition>();
        case GameConditionType::Or:
            return std::make_unique<OrCondition>();
        case GameConditionType::Notification:
            return std::make_unique<NotificationCondition>();
        case GameConditionType::LevelContext:
            return std::make_unique<LevelContextCondition>();
        case GameConditionType::Button:
            return std::make_unique<ButtonCondition>();
        case GameConditionType::Screen:
            return std::make_unique<ScreenCondition>();
        case GameConditionType::Lifecycle:
            return std::make_unique<LifecycleCondition>();
        case GameConditionType::DarkMatterBoost:
            return std::make_unique<DarkMatterBoostCondition>();
        case GameConditionType::Time:
            return std::make_unique<TimeCondition>();
        case GameConditionType::Event:
            return std::make_unique<EventCondition>();
    }
    // Reached by numbers outside the enum, such as 0 or 23.
    return nullptr;
}

}  // namespace velmora
