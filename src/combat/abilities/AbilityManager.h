#pragma once

// The ship's three slots for abilities: which ability is in each, whether it is active or cooling down. The
// assignment to slots is saved with the player's data; active abilities and cooldowns last only for the
// fight.
//
//     AbilityManager::Instance().UseAbility(*AbilityManager::Instance().GetAbilityInSlot(0));

#include <string>

#include "core/AbilityTypes.h"
#include "core/OrderedMap.h"
#include "engine/Callback.h"
#include "rules/Manager.h"

namespace velmora {

class PlayerShipAbilityConfig;

class AbilityManager : public Manager<AbilityManager> {
public:
    static constexpr int kSlots = 3;
    using AbilityState = velmora::AbilityState;

    AbilityManager();

    // Slots
    /// Null for an empty slot.
    const PlayerShipAbilityConfig* GetAbilityInSlot(int slot) const;
    /// The first empty one; -1 when there is none.
    int GetFreeTechSlot() const;
    /// Null empties the slot.
    void AssignAbility(int slot, const PlayerShipAbilityConfig* ability, bool withEvent);
    /// Into the first empty slot; does nothing when there is none.
    void AssignAbility(const PlayerShipAbilityConfig& ability, bool withEvent);
    /// For a fight with a friend's ship: replaces the slot's ability until ClearOverriddenTechs, without
    /// saving it. An empty id empties the slot.
    void OverrideAssignedTech(int slot, const std::string& id);
    void ClearOverriddenTechs();
    /// One of the first three abilities, which every player gets.
    bool IsTutorialAbility(const std::string& id) const;

    // The fight
    /// Starts the ability. The caller has to check that it is available.
    void UseAbility(const PlayerShipAbilityConfig& ability);
    AbilityState GetState(const PlayerShipAbilityConfig* ability) const;
    /// False while the ability is active or cooling down: then it has to stay in its slot.
    bool IsAssignable(const PlayerShipAbilityConfig* ability) const;
    /// In seconds of game time.
    float GetRemainingCooldown(const PlayerShipAbilityConfig* ability) const;
    /// True for a shield while another shield is active.
    bool IsAbilityBlocked(const PlayerShipAbilityConfig* ability) const;
    /// Ends active abilities and all cooldowns: before a boss, after the ship's death, at a jump to another
    /// dimension.
    void ResetAbilities();
    /// Ends all cooldowns; active abilities go on.
    void ResetCooldowns();

    engine::Event<> TechUsed;  // a use was saved to the player's data
    engine::Event<ShipAbilityType> AbilityUsed;
    engine::Event<int, const PlayerShipAbilityConfig*> AbilityAssigned;  // null: the slot was emptied
    engine::Event<const PlayerShipAbilityConfig&, AbilityState> AbilityStateChanged;
    engine::Event<> Reset;  // active abilities return to their pools
    void NotifyTechUsed() { TechUsed(); }
    void NotifyTechAssigned(int slot, std::string id);

private:
    struct AbilityStateData {
        const PlayerShipAbilityConfig* Ability = nullptr;  // from the configuration, never unloaded
        AbilityState State{};
        float RemainingCooldown = 0;
    };

    void OnGameTime(float deltaTime);
    void setAbilityState(const PlayerShipAbilityConfig& ability, AbilityState state);
    template <class Change>
    void MakeReady(Change isReady);

    OrderedMap<std::string, AbilityStateData> abilityStates;  // by id; without an entry: available
    OrderedMap<int, std::string> overriddenAssignedTechs;
};

}  // namespace velmora
