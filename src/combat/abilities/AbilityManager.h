#pragma once

// The ship's three slots for abilities: what is in them, which one is at work and which has to cool down.
// What sits where is the player's data; uses and cooldowns last only for the fight.
//
//     AbilityManager::Instance().UseAbility(*AbilityManager::Instance().GetAbilityInSlot(0));

#include <string>

#include "core/OrderedMap.h"
#include "core/ShipTypes.h"
#include "engine/Callback.h"
#include "rules/Manager.h"

namespace velmora {

class PlayerShipAbilityConfig;

class AbilityManager : public Manager<AbilityManager> {
public:
    static constexpr int kSlots = 3;
    using AbilityState = velmora::AbilityState;

    /// From its first use on, cooldowns run with the game's time.
    AbilityManager();

    // Slots
    /// None in an empty one.
    const PlayerShipAbilityConfig* GetAbilityInSlot(int slot) const;
    /// The first empty one; -1 when there is none.
    int GetFreeTechSlot() const;
    /// Without an ability the slot is emptied.
    void AssignAbility(int slot, const PlayerShipAbilityConfig* ability, bool withEvent);
    /// Into a free slot, if there is one.
    void AssignAbility(const PlayerShipAbilityConfig& ability, bool withEvent);
    /// While a friend's ship is flown. An empty id empties the slot.
    void OverrideAssignedTech(int slot, const std::string& id);
    void ClearOverriddenTechs();
    /// One of the first three, which every player gets.
    bool IsTutorialAbility(const std::string& id) const;

    // The fight
    /// Starts it. Whether it is ready is the caller's question.
    void UseAbility(const PlayerShipAbilityConfig& ability);
    AbilityState GetState(const PlayerShipAbilityConfig* ability) const;
    /// One that works or cools down stays in its slot.
    bool IsAssignable(const PlayerShipAbilityConfig* ability) const;
    /// In seconds of game time.
    float GetRemainingCooldown(const PlayerShipAbilityConfig* ability) const;
    /// Only one shield can be up.
    bool IsAbilityBlocked(const PlayerShipAbilityConfig* ability) const;
    /// Ends all that are at work and makes all ready: before a boss, at the ship's death, at a jump.
    void ResetAbilities();
    /// Makes those ready that cool down.
    void ResetCooldowns();

    engine::Event<> TechUsed;  // a use was booked
    engine::Event<ShipAbilityType> AbilityUsed;
    engine::Event<int, const PlayerShipAbilityConfig*> AbilityAssigned;  // none: the slot was emptied
    engine::Event<const PlayerShipAbilityConfig&, AbilityState> AbilityStateChanged;
    engine::Event<> Reset;  // abilities at work go back to their pools
    void NotifyTechUsed() { TechUsed(); }
    void NotifyTechAssigned(int slot, std::string id);

private:
    struct AbilityStateData {
        const PlayerShipAbilityConfig* Ability = nullptr;  // of the configuration, which never goes
        AbilityState State{};
        float RemainingCooldown = 0;
    };

    void OnGameTime(float deltaTime);
    void setAbilityState(const PlayerShipAbilityConfig& ability, AbilityState state);
    template <class Change>
    void MakeReady(Change isReady);

    OrderedMap<std::string, AbilityStateData> abilityStates;  // by id; one without an entry is ready
    OrderedMap<int, std::string> overriddenAssignedTechs;
    bool shieldActive = false;
};

}  // namespace velmora
