/*
 * Keeps a short list of running tasks, counts game events towards them and pays them out. Events
 * reach Count, which passes the amount to the active task of the matching type; ObjectiveState
 * then decides by its configuration whether it adds up amounts itself or reads the value from the
 * game. A task is drawn when GetStatusForObjective finds the list short or when
 * TakeObjectiveReward frees a place. InitCo has to finish first, since drawing and lookups by id
 * work on the configurations it loads.
 */
#include "rules/ObjectivesManager.h"

#include <algorithm>

#include "actions/RewardTransactions.h"
#include "core/config/AsyncConfigLoader.h"
#include "core/config/GlobalConfig.h"
#include "core/config/progress/ObjectiveConfig.h"
#include "core/events/EventBus.h"
#include "gamedb/TransactionDBManager.h"
#include "rules/GameProgressManager.h"
#include "rules/ShipManager.h"
#include "rules/WalletManager.h"

namespace velmora::objectives {

namespace {

constexpr size_t kObjectivesAtOnce = 3;

std::optional<ObjectiveType> UpgradeOf(ShipPropertyType property) {
    switch (property) {
        case ShipPropertyType::Hull:
            return ObjectiveType::UpgradeShiled;
        case ShipPropertyType::MachineGun:
            return ObjectiveType::UpgradeMachinegun;
        case ShipPropertyType::Missile:
            return ObjectiveType::UpgradeMissile;
        case ShipPropertyType::Abilities:
            return ObjectiveType::UpgradeAbility;
    }
    // A property without a case counts towards no task.
    return std::nullopt;
}

std::optional<ObjectiveType> UseOf(ShipAbilityType ability) {
    switch (ability) {
        case ShipAbilityType::Bomb_Bomb:
            return ObjectiveType::UseScreenBomb;
        case ShipAbilityType::Shield_Absorb:
            return ObjectiveType::UseAbsorb;
        case ShipAbilityType::Bomb_Burst:
            return ObjectiveType::UseBurst;
        case ShipAbilityType::Shield_Deflect:
            return ObjectiveType::UseDeflect;
        case ShipAbilityType::Laser_Gatling:
            return ObjectiveType::UseGatling;
        case ShipAbilityType::Laser_IonStorm:
            return ObjectiveType::UseIonStorm;
        case ShipAbilityType::Laser_Beam:
            return ObjectiveType::UseLaserBeam;
        default:
            return std::nullopt;
    }
}

}  // namespace

// ---- one task ----

const ObjectiveConfig* ObjectiveState::Config() const {
    // Looked up at first use and then kept, which also keeps the configuration alive. A failed
    // lookup isn't remembered, so it is repeated at the next call and can succeed once the
    // configurations are loaded.
    if (!config) config = ObjectivesManager::Instance().GetConfigById(data.ObjectiveId);
    return config.get();
}

bool ObjectiveState::IsOfType(ObjectiveType type) const { return Config() && Config()->Type == type; }

double ObjectiveState::Rewards() const { return Config() ? Config()->Diamonds : 0; }

double ObjectiveState::CurrentValue() const {
    // An incremental task counts in its own data, while for others the configuration reads the
    // present value. Without a configuration the stored value has to do.
    return !Config() || Config()->IsIncremental ? data.CurrentValue : Config()->GetCurrentValue();
}

double ObjectiveState::InitialValue() {
    // The lowered value is stored, so it stays down: started at 50 and seen at 10, it remains 10
    // when the value climbs to 30.
    return data.InitialValue = std::min(data.InitialValue, CurrentValue());
}

bool ObjectiveState::IsCompleted() const { return Config() && CurrentValue() >= data.NeededValue; }

void ObjectiveState::Increment(double value) {
    if (Config() && Config()->IsIncremental) data.CurrentValue += value;
    // Also raised for a task that isn't incremental: its value comes from the game and may have
    // changed without being added here.
    ValuesUpdated();
}

// ---- all of them ----

engine::Routine ObjectivesManager::InitCo() {
    AsyncConfigLoader<ObjectiveConfig> loader;
    co_await loader.LoadCo();
    objectives = loader.Found();
    co_await engine::EndOfFrame{};
}

std::shared_ptr<const ObjectiveConfig> ObjectivesManager::GetConfigById(std::string_view id) const {
    for (const auto& config : objectives)
        if (config->Id == id) return config;
    return nullptr;
}

bool ObjectivesManager::IsActive() const {
    // Goes by the highest sector, so playing in a lower one doesn't stop the tasks.
    return GameProgressManager::Instance().HighestSector() >=
           GlobalConfig::Instance().Objectives.UnlockSector;
}

ObjectivesManager::State ObjectivesManager::FindActive(ObjectiveType type) const {
    // Tasks without a configuration match no type and are passed over.
    const auto found =
        std::ranges::find_if(activeObjectives, [type](const State& state) { return state->IsOfType(type); });
    return found == activeObjectives.end() ? nullptr : *found;
}

bool ObjectivesManager::IsObjectiveCompleted(ObjectiveType type) const {
    const State state = FindActive(type);
    return state && state->IsCompleted();
}

ObjectivesManager::State ObjectivesManager::GetStatusForObjective(size_t index) {
    while (activeObjectives.size() < kObjectivesAtOnce) {
        State next = generateNextObjective();
        // With nothing left to draw the list can't be filled, and without this exit the loop
        // wouldn't end.
        if (!next) break;
        activeObjectives.push_back(std::move(next));
    }
    // An index of 3 or more gives null, as does one beyond a list that couldn't be filled.
    return index < activeObjectives.size() ? activeObjectives[index] : nullptr;
}

ObjectivesManager::State ObjectivesManager::generateNextObjective() const {
    std::vector<const ObjectiveConfig*> fitting;
    // A type that is already active is left out, which keeps one event from counting towards two
    // tasks.
    for (const auto& config : objectives)
        if (!FindActive(config->Type) && config->Conditions.Evaluate()) fitting.push_back(config.get());
    if (fitting.empty()) return nullptr;
    const ObjectiveConfig& drawn = *engine::TheRandom().OneOf(fitting);
    const double current = drawn.GetCurrentValue();
    // Initial and current value begin equal, so the task starts without progress.
    return std::make_shared<ObjectiveState>(
        ObjectiveStateData_v02{current, current, drawn.GetNeededValue(), drawn.Id});
}

void ObjectivesManager::TakeObjectiveReward(const State& taken) {
    const State state = taken;  // a copy, since `taken` may refer to the list's element
    const auto isTaken = [&] { return std::ranges::find(activeObjectives, state); };
    // Compared by pointer: a task that was already paid and removed, or dropped by Reset, is
    // refused here.
    if (!state || isTaken() == activeObjectives.end()) return;
    // When the booking fails, the list and the counter stay as they are, and the reward can be
    // asked for again.
    if (!transaction::TransactionDBManager::Instance().ApplyTransaction(
            transaction::ObjectiveRewardTransaction(state->Data().ObjectiveId, state->Rewards(), kTellNow)))
        return;
    ++completedObjectives;
    // A listener to the crystals' event may have changed the list.
    if (auto place = isTaken(); place != activeObjectives.end()) {
        // Erased before the draw, so the same type may come up again. The draw doesn't change the
        // list, so place stays valid and the new task gets the old one's index. If none fits, the
        // list gets shorter.
        place = activeObjectives.erase(place);
        if (State next = generateNextObjective()) activeObjectives.insert(place, std::move(next));
    }
    // The local copy keeps the task alive up to here, even when the list held the last other
    // reference.
    state->NotifyRewardTaken();
}

// ---- counting ----

void ObjectivesManager::RegisterToGameEvents() {
    using Self = ObjectivesManager;
    GameProgressManager::Instance().SectorChanged.AddOnce<&Self::onSectorChanged>(this);
    ShipManager::Instance().ShipPropertyUpgraded.AddOnce<&Self::onShipPropertyUpgraded>(this);
    WalletManager::Instance().CreditsIncreased.AddOnce<&Self::onCreditsIncreased>(this);
    const auto bossFight = EventBus::EventBusHandler<eventbus::BossFightResultEvent>::Of<
        &ObjectivesManager::onBossGroupCompleted>(this);
    // Removing the handler first leaves it registered once when this method is called again.
    EventBus::Instance().Unregister<eventbus::BossFightResultEvent>(bossFight);
    EventBus::Instance().Register<eventbus::BossFightResultEvent>(bossFight);
}

void ObjectivesManager::Count(ObjectiveType type, double amount) {
    if (!IsActive()) return;
    for (const State& state : std::vector(activeObjectives))  // a copy, as listeners may take a reward
        if (state->IsOfType(type)) state->Increment(amount);
}

void ObjectivesManager::onBossGroupCompleted(const eventbus::BossFightResultEvent& result) {
    if (result.Won) Count(ObjectiveType::DefeatBosses, 1);
}

void ObjectivesManager::onShipPropertyUpgraded(ShipPropertyType property) {
    if (const auto type = UpgradeOf(property)) Count(*type, 1);
}

void ObjectivesManager::onAbilityUsed(ShipAbilityType ability) {
    if (const auto type = UseOf(ability)) Count(*type, 1);
}

}  // namespace velmora::objectives
