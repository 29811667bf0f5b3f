/*
 * Keeps two things apart: which ability sits in a slot, read from the saved data unless an
 * override exists, and the state of the abilities used in the fight, held in a map by id.
 * UseAbility makes an entry Active, the ability's callback turns it to Cooldown, and OnGameTime
 * counts it down to Available. Slot assignments and uses are saved through transactions, while
 * notifications from Notify() are passed on as this class's own events.
 */
#include "combat/abilities/AbilityManager.h"

#include <algorithm>

#include "actions/FightItemTransactions.h"
#include "actions/Notifications.h"
#include "core/IAbility.h"
#include "core/config/ship/PlayerShipAbilityConfig.h"
#include "core/pools/PooledObjectManager.h"
#include "core/time/TimeManager.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/ShipData.h"
#include "rules/BoostHelper.h"
#include "rules/PlayerShipConfigManager.h"
#include "rules/ShipManager.h"

using engine::Callback;
using velmora::transaction::TransactionDBManager;

namespace velmora {

AbilityManager::AbilityManager() {
    TimeManager::Instance().AddDeltaTimeCallback(Callback<float>::Of<&AbilityManager::OnGameTime>(this));
    Notify().TechUsed.Add<&AbilityManager::NotifyTechUsed>(this);
    Notify().TechAssigned.Add<&AbilityManager::NotifyTechAssigned>(this);
}

// ---- slots ----

const PlayerShipAbilityConfig* AbilityManager::GetAbilityInSlot(int slot) const {
    const auto& configs = PlayerShipConfigManager::Instance();
    // The test is whether an override exists, not what it contains, so it takes precedence over
    // the saved assignment whatever id it holds.
    if (overriddenAssignedTechs.Has(slot))
        return configs.GetAbilityConfigById(overriddenAssignedTechs.Get(slot));
    const std::string* id = TransactionDBManager::Instance().ShipData().techs.GetAssignedTech(slot);
    return id ? configs.GetAbilityConfigById(*id) : nullptr;
}

// Looks only at the saved assignments; a slot that it reports as free may be covered by an
// override at the moment.
int AbilityManager::GetFreeTechSlot() const {
    const auto& techs = TransactionDBManager::Instance().ShipData().techs;
    for (int slot = 0; slot < kSlots; ++slot)
        if (!techs.GetAssignedTech(slot)) return slot;
    return -1;
}

void AbilityManager::AssignAbility(int slot, const PlayerShipAbilityConfig* ability, bool withEvent) {
    transaction::AssignTechTransaction assignment(slot, ability ? ability->Id : std::string(), withEvent);
    TransactionDBManager::Instance().ApplyTransaction(assignment);
}

void AbilityManager::AssignAbility(const PlayerShipAbilityConfig& ability, bool withEvent) {
    if (const int slot = GetFreeTechSlot(); slot >= 0) AssignAbility(slot, &ability, withEvent);
}

void AbilityManager::NotifyTechAssigned(int slot, std::string id) {
    AbilityAssigned(slot, PlayerShipConfigManager::Instance().GetAbilityConfigById(id));
}

void AbilityManager::OverrideAssignedTech(int slot, const std::string& id) {
    overriddenAssignedTechs[slot] = id;
    NotifyTechAssigned(slot, id);
}

void AbilityManager::ClearOverriddenTechs() {
    overriddenAssignedTechs.Clear();
    // The overrides are already gone, so GetAbilityInSlot reads the saved assignments here.
    // Listeners hear about every slot, including those that were never overridden.
    for (int slot = 0; slot < kSlots; ++slot) AbilityAssigned(slot, GetAbilityInSlot(slot));
}

bool AbilityManager::IsTutorialAbility(const std::string& id) const {
    const auto& all = PlayerShipConfigManager::Instance().AllAbilities();
    // The smaller of the two counts is the bound, so a list of only two abilities is searched to
    // its end and not beyond.
    const auto end = all.begin() + std::min<std::ptrdiff_t>(kSlots, std::ssize(all));
    return std::any_of(all.begin(), end, [&](const auto* ability) { return ability->Id == id; });
}

// ---- the fight ----

void AbilityManager::UseAbility(const PlayerShipAbilityConfig& config) {
    using enum BoostQueryType;
    const engine::Ref<IAbility> ability =
        config.Ability ? PooledObjectManager::Instance().GetObject<IAbility>(config.Ability) : nullptr;
    // Leaves before the transaction, so an ability that can't be created is neither saved as used
    // nor marked as active.
    if (!ability) return;
    ability->SetAbilityValue(ShipManager::Instance().GetBoostedPropertyValue(ShipPropertyType::Abilities));
    // The boosts start from the ability's default values, not from those of its last use, so they
    // don't pile up when a pooled object is used again.
    ability->SetCritStats(BoostHelper::CalculateBoostedValue(ability->GetDefaultCritChance(), CritChance),
                          BoostHelper::CalculateBoostedValue(ability->GetDefaultCritFactor(), CritFactor));

    transaction::UseTechTransaction use(config.Id, engine::TheClock().UtcNow(), kTellNow);
    TransactionDBManager::Instance().ApplyTransaction(use);
    // Must come before Activate: if the ability ended at once, its callback would set Cooldown,
    // and setting Active afterwards would overwrite that.
    setAbilityState(config, AbilityState::Active);
    // The callback refers to config long after this function has returned, so callers must pass a
    // configuration object that stays loaded, not a temporary copy.
    if (ability)
        ability->Activate(
            Callback<>::Do(this, [this, &config] { setAbilityState(config, AbilityState::Cooldown); }));
    AbilityUsed(config.Type);
}

// Stores the new state before raising the event, so a listener that calls GetState already sees
// it. The length of the cooldown is asked for when the cooldown starts, not when the ability is
// used.
void AbilityManager::setAbilityState(const PlayerShipAbilityConfig& ability, AbilityState state) {
    abilityStates[ability.Id] = {&ability, state,
                                 state == AbilityState::Cooldown ? ability.GetCooldown() : 0.0f};
    AbilityStateChanged(ability, state);
}

/// A listener may use an ability at once, which changes the map. So the events are raised only after the
/// loop.
template <class Change>
void AbilityManager::MakeReady(Change isReady) {
    std::vector<const PlayerShipAbilityConfig*> ready;
    for (auto& [id, data] : abilityStates) {
        // The state is tested first because isReady may change the entry: in OnGameTime it counts
        // the time down, which must not happen to an active ability.
        if (data.State != AbilityState::Cooldown || !isReady(data)) continue;
        data = {data.Ability, AbilityState::Available, 0};
        ready.push_back(data.Ability);
    }
    for (const PlayerShipAbilityConfig* ability : ready)
        AbilityStateChanged(*ability, AbilityState::Available);
}

void AbilityManager::OnGameTime(float deltaTime) {
    // Subtracts and compares in one step. With 0.02 seconds left and a frame of 0.03, the rest is
    // -0.01, so the ability is ready and MakeReady stores 0 instead of the negative rest.
    MakeReady([deltaTime](AbilityStateData& data) { return (data.RemainingCooldown -= deltaTime) <= 0; });
}

void AbilityManager::ResetCooldowns() {
    MakeReady([](AbilityStateData&) { return true; });
}

void AbilityManager::ResetAbilities() {
    // Emptied before the event, so listeners of Reset already find the abilities available. Unlike
    // ResetCooldowns, this raises no AbilityStateChanged.
    abilityStates.Clear();
    Reset();
}

AbilityState AbilityManager::GetState(const PlayerShipAbilityConfig* ability) const {
    return ability ? abilityStates.Get(ability->Id).State : AbilityState::Available;
}

// Null counts as available, so an empty slot can be filled.
bool AbilityManager::IsAssignable(const PlayerShipAbilityConfig* ability) const {
    return GetState(ability) == AbilityState::Available;
}

float AbilityManager::GetRemainingCooldown(const PlayerShipAbilityConfig* ability) const {
    return ability ? abilityStates.Get(ability->Id).RemainingCooldown : 0;
}

// Anything but a shield is never blocked. A shield's own entry isn't excepted from the search, so
// an active shield also counts as blocked itself.
bool AbilityManager::IsAbilityBlocked(const PlayerShipAbilityConfig* ability) const {
    if (!ability || ability->Category != AbilityCategory::Shield) return false;
    return std::any_of(abilityStates.begin(), abilityStates.end(), [](const auto& entry) {
        const AbilityStateData& data = entry.second;
        return data.State == AbilityState::Active && data.Ability->Category == AbilityCategory::Shield;
    });
}

}  // namespace velmora
