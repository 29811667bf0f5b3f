#pragma once

// Short tasks that pay crystals: defeat some bosses, upgrade the missiles, use the ion storm. They are drawn
// at random from those that fit the player, three at a time, and count what happens in the game. No screen
// hands them out yet, so nothing fills the list.

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "core/AbilityTypes.h"
#include "core/ObjectiveType.h"
#include "core/ShipTypes.h"
#include "core/events/GameEvents.h"
#include "engine/Callback.h"
#include "engine/Routine.h"
#include "rules/Manager.h"

namespace velmora {
class ObjectiveConfig;
}

namespace velmora::objectives {

/// The player's progress in a task.
struct ObjectiveStateData_v02 {
    double InitialValue = 0;
    double CurrentValue = 0;
    double NeededValue = 0;
    std::string ObjectiveId;
};

/// A task that the player works on.
class ObjectiveState : public engine::Living {
public:
    explicit ObjectiveState(ObjectiveStateData_v02 data) : data(std::move(data)) {}

    const ObjectiveStateData_v02& Data() const { return data; }
    /// Null for a task that the game no longer has. It can't be completed, and pays nothing.
    const ObjectiveConfig* Config() const;
    bool IsOfType(ObjectiveType type) const;
    double NeededValue() const { return data.NeededValue; }
    double Rewards() const;  // crystals
    double CurrentValue() const;
    /// The value at the task's start. Lowered to the current value when that is smaller, as after a jump into
    /// the next dimension.
    double InitialValue();
    bool IsCompleted() const;

    void Increment(double value);
    void NotifyRewardTaken() { RewardTaken(); }

    engine::Event<> ValuesUpdated;
    engine::Event<> RewardTaken;

private:
    ObjectiveStateData_v02 data;
    mutable std::shared_ptr<const ObjectiveConfig> config;
};

class ObjectivesManager : public Manager<ObjectivesManager> {
public:
    using State = std::shared_ptr<ObjectiveState>;

    engine::Routine InitCo();

    /// None for an unknown id.
    std::shared_ptr<const ObjectiveConfig> GetConfigById(std::string_view id) const;
    /// Whether the player has come far enough for tasks.
    bool IsActive() const;
    int CompletedObjectives() const { return completedObjectives; }
    bool IsObjectiveCompleted(ObjectiveType type) const;
    /// The task with that index; missing tasks are drawn first. Null when too few fit the player.
    State GetStatusForObjective(size_t index);
    /// Pays a task and puts a new one into its place.
    void TakeObjectiveReward(const State& state);
    void Reset() { activeObjectives.clear(); }
    /// Does nothing, since tasks need no start.
    void Activate() {}

    /// From now on counts what happens in the game. The game doesn't call this yet, nor onEnemyKilled and
    /// onAbilityUsed.
    void RegisterToGameEvents();
    void onEnemyKilled() { Count(ObjectiveType::DefeatEnemies, 1); }
    void onAbilityUsed(ShipAbilityType ability);

private:
    void onCreditsIncreased(double amount) { Count(ObjectiveType::CollectCredits, amount); }
    void onBossGroupCompleted(const eventbus::BossFightResultEvent& result);
    void onSectorChanged() { Count(ObjectiveType::CompleteSectors, 1); }
    void onShipPropertyUpgraded(ShipPropertyType property);

    void Count(ObjectiveType type, double amount);
    State FindActive(ObjectiveType type) const;
    State generateNextObjective() const;

    std::vector<std::shared_ptr<ObjectiveConfig>> objectives;
    std::vector<State> activeObjectives;
    int completedObjectives = 0;
};

}  // namespace velmora::objectives

namespace velmora {
using objectives::ObjectivesManager;
}
