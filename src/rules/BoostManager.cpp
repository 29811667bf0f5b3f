/*
 * Supplies the boosts that BoostHelper applies to a value, and runs the shop for permanent ones. A
 * query is mapped to boost types; their levels come from the saved ship data and their strength
 * from configured curves, while the boosts of a fight live only in a map here. Timed doublers are
 * stored as seconds, from which the time passed in the fight is subtracted. InitCo has to load the
 * configurations first, because a permanent boost without one adds nothing and is never offered.
 */
#include "rules/BoostManager.h"

#include <algorithm>
#include <span>

#include "actions/FightItemTransactions.h"
#include "actions/HangarTransactions.h"
#include "actions/Notifications.h"
#include "core/config/AsyncConfigLoader.h"
#include "core/config/boosts/BoostDefinitionConfig.h"
#include "core/config/boosts/PermanentBoostConfig.h"
#include "core/config/boosts/TemporaryBoostConfig.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/ShipData.h"
#include "rules/BoostHelper.h"
#include "rules/CheapestFirst.h"
#include "rules/FightTime.h"
#include "rules/OwnShip.h"
#include "rules/ShopStatistics.h"
#include "rules/WalletManager.h"

namespace velmora {

namespace {

/// The permanent boosts and those of a fight that act on a value.
std::span<const BoostType> BoostsOf(BoostQueryType query) {
    using enum BoostType;
    // Static, since the returned span only points to the array and has to outlive the call. A
    // boost type that isn't in a query's list has no effect on that value, whether it is permanent
    // or belongs to a fight.
    static constexpr BoostType missiles[] = {WeaponDamageInc, MissileDamageInc, BountyRushBoost},
                               machineGun[] = {WeaponDamageInc, MachineGunDamageInc, BountyRushBoost},
                               fireRate[] = {MachineGunSpeedInc},
                               abilities[] = {AbilityValueInc, BountyRushBoost},
                               hull[] = {HullInc, BountyRushBoost}, credits[] = {CreditsDropInc},
                               darkMatter[] = {DarkMatterDropInc};
    switch (query) {
        case BoostQueryType::MissileDamage:
            return missiles;
        case BoostQueryType::MachineGunDamage:
            return machineGun;
        case BoostQueryType::MachineGunSpeed:
            return fireRate;
        case BoostQueryType::AbilityValue:
            return abilities;
        case BoostQueryType::Hull:
            return hull;
        case BoostQueryType::CreditsDropLevel:
        case BoostQueryType::CreditsDrop:
            return credits;
        case BoostQueryType::DarkMatter:
            return darkMatter;
        default:
            return {};
    }
}

// Both credit queries share a doubler, and so do the six kinds of damage. For other queries None
// tells CalculatePremiumBoosts to leave the value alone.
PermanentPremiumBoostType PremiumDoublerOf(BoostQueryType query) {
    switch (query) {
        case BoostQueryType::CreditsDropLevel:
        case BoostQueryType::CreditsDrop:
            return PermanentPremiumBoostType::CreditsDoubler;
        case BoostQueryType::MissileDamage:
        case BoostQueryType::MachineGunDamage:
        case BoostQueryType::LaserAbilityDamage:
        case BoostQueryType::BombDamage:
        case BoostQueryType::ProjectileAbilityDamage:
        case BoostQueryType::IonStormDamage:
            return PermanentPremiumBoostType::DamageDoubler;
        case BoostQueryType::ChristmasEP2017:
            return PermanentPremiumBoostType::ChristmasEPDoubler2017;
        default:
            return PermanentPremiumBoostType::None;
    }
}

/// Not the same as BoostHelper::applyModifier: only what comes from parts and research can be the factor
/// itself (isMultiplicative).
double Combine(double origin, BoostQueryType query, double contribution) {
    // A contribution of 0.5 turns 100 into 150, but for an additive query 100 into 100.5.
    return BoostQueryTypeExtension::isAdditive(query) ? origin + contribution : origin * (1 + contribution);
}

const transaction::db::ShipData::Boosts& OwnedBoosts() {
    return transaction::TransactionDBManager::Instance().ShipData().boosts;
}

}  // namespace

// Keeps a configuration together with the curves built from it, so that they aren't built again
// for each calculation.
struct BoostManager::PermanentBoost {
    std::shared_ptr<const PermanentBoostConfig> config;
    CurveTable value, cost;

    // The parameter has the member's name and is already moved from when the curves are built,
    // hence this->config. That member must stay declared before the curves, since members are
    // initialized in the order of their declaration.
    explicit PermanentBoost(std::shared_ptr<const PermanentBoostConfig> config)
        : config(std::move(config)), value(this->config->Value), cost(this->config->Cost) {}
};

BoostManager::BoostManager() { Notify().BoostsUpdated.Add<&BoostManager::NotifyUpdatedBoosts>(this); }

// Defined here because PermanentBoost is complete only in this file, and destroying the list of
// them needs the complete type.
BoostManager::~BoostManager() = default;

engine::Routine BoostManager::InitCo() {
    ClearShopList();  // after a restore the list may belong to another account
    AsyncConfigLoader<PermanentBoostConfig> boosts;
    co_await boosts.LoadCo();
    // Filled aside and moved in as a whole. Pointers that Find returned earlier are invalid after
    // that.
    std::vector<PermanentBoost> loaded;
    for (const auto& config : boosts.Found()) {
        // A type may appear only once in the list, so the first configuration found for it wins.
        const auto isSame = [&](const PermanentBoost& boost) { return boost.config->Type == config->Type; };
        if (std::ranges::none_of(loaded, isSame)) loaded.emplace_back(config);
    }
    permanentBoostDefinitions = std::move(loaded);
    co_await engine::EndOfFrame{};

    AsyncConfigLoader<BoostDefinitionConfig> definitions;
    co_await definitions.LoadCo();
    // Here too the first configuration of a type wins, whereas among the temporary ones below a
    // later one replaces an earlier one.
    boostDefinitions.Clear();
    for (const auto& config : definitions.Found())
        if (!boostDefinitions.Has(config->Type)) boostDefinitions[config->Type] = config;
    co_await engine::EndOfFrame{};

    AsyncConfigLoader<TemporaryBoostConfig> temporary;
    co_await temporary.LoadCo();
    temporaryBoostDefinitions.Clear();
    for (const auto& config : temporary.Found()) temporaryBoostDefinitions[config->Type] = config;
}

// Permanent boosts

int BoostManager::GetPermanentBoostCount(BoostType type, bool withShop) const {
    // A count found in overriddenPermanentBoosts takes the place of the saved level; null means
    // that the saved one applies.
    const int* friends = OwnShip::Instead(overriddenPermanentBoosts, type);
    int count = friends ? *friends : OwnedBoosts().GetPermanentBoost(type);
    // Levels on offer count as if they were owned: with level 3 owned and level 4 on offer the
    // result is 4, so the next offer is for level 5.
    if (withShop)
        for (const PermanentBoostShopEntry& offer : shopEntries)
            if (offer.Type == type) count = std::max(count, offer.CountingNumber);
    return count;
}

// The pointer leads into the list, so it holds only until InitCo replaces the list. Null for a
// type without configuration.
const BoostManager::PermanentBoost* BoostManager::Find(BoostType type) const {
    for (const PermanentBoost& boost : permanentBoostDefinitions)
        if (boost.config->Type == type) return &boost;
    return nullptr;
}

const PermanentBoostConfig* BoostManager::GetPermanentBoostConfigByType(BoostType type) const {
    const PermanentBoost* boost = Find(type);
    return boost ? boost->config.get() : nullptr;
}

const BoostDefinitionConfig* BoostManager::GetBoostDefinitionByType(BoostType type) const {
    const auto* config = boostDefinitions.Find(type);
    return config ? config->get() : nullptr;
}

double BoostManager::GetBoostedValue(BoostQueryType query, bool permanentOnly) const {
    const double fight = permanentOnly ? 0 : GetTemporaryBoostValue(query);
    const double value = GetPermanentBoostValue(query) + fight;
    return BoostQueryTypeExtension::isAdditive(query) ? value : (1 + value) * (1 + fight);
}

bool BoostManager::HasPremiumBoost(PermanentPremiumBoostType type) const {
    return OwnedBoosts().HasPremiumBoost(type);
}

std::vector<PermanantBoostEntry> BoostManager::GetPermanantBoostTrackingData() const {
    std::vector<PermanantBoostEntry> owned;
    // Types at level 0 are left out to keep the record short, and a reader can take a missing type
    // as 0.
    for (const auto& [type, level] : OwnedBoosts().PermanentBoosts())
        if (level > 0) owned.push_back({type, level});
    return owned;
}

// Boosts of this fight

void BoostManager::AddTemporaryMultiplicatorBoost(BoostType type, double value) {
    // Creates an empty entry for a type that has none. Boosts of one type add up: twice 0.5 gives
    // a value of 1 and a count of 2, which doubles a scaled value.
    BoostEntry& entry = temporaryMultiplicatorBoosts[type];
    entry.Value += value;
    ++entry.Count;
    BoostsUpdated();
}

// Replaces whatever was added before, however often, and counts as a single boost. One removal of
// the same value therefore brings the count back to 0.
void BoostManager::SetTemporaryMultiplicatorBoost(BoostType type, double value) {
    temporaryMultiplicatorBoosts[type] = {value, 1};
    BoostsUpdated();
}

// Undoes one addition, so it needs the same value that was added. The entry stays in the map even
// at a count of 0; a type that has no entry is ignored without a notification.
void BoostManager::RemoveTemporaryMultiplicatorBoost(BoostType type, double value) {
    BoostEntry* entry = temporaryMultiplicatorBoosts.Find(type);
    if (!entry) return;
    entry->Value -= value;
    --entry->Count;
    BoostsUpdated();
}

// Drops the type with all its additions at once, so no removal may follow for them if the type is
// added again meanwhile.
void BoostManager::ClearTemporaryMultiplicatorBoost(BoostType type) {
    temporaryMultiplicatorBoosts.Remove(type);
    BoostsUpdated();
}

void BoostManager::ResetTemporaryBoosts() {
    temporaryMultiplicatorBoosts.Clear();
    BoostsUpdated();
}

bool BoostManager::HasTemporaryBoost(BoostQueryType query) const {
    // Asks for the count because an entry can outlive its boosts: after as many removals as
    // additions it is still in the map.
    return std::ranges::any_of(temporaryMultiplicatorBoosts, [&](const auto& boost) {
        return boost.second.Count > 0 && matchesQuery(query, boost.first);
    });
}

// Boosts for some time

double BoostManager::GetRemainingTime(TemporaryBoostType type) const {
    // With 600 seconds saved and 45 passed in the fight, 555 remain. A boost that ran out during
    // the fight gives 0, not a negative time.
    return std::max(OwnedBoosts().GetTemporaryBoostTime(type) - FightTime::TimePassed(), 0.0);
}

// Any type other than Credits_x2 is treated as a damage doubler. No permanent boost or doubler
// acts on these two queries, so only parts and research lengthen the time: 0.5 from them turns
// 1200 seconds into 1800.
double BoostManager::SecondsOfDoubler(TemporaryBoostType type, double seconds) {
    return BoostHelper::CalculateBoostedValue(seconds, type == TemporaryBoostType::Credits_x2
                                                           ? BoostQueryType::DoubleCreditTime
                                                           : BoostQueryType::DoubleDamageTime);
}

bool BoostManager::UseHyperDrive(ConsumableItemType item) {
    const auto drive = Instance().LookupConsumbaleBoostTypeAndDuration(item);
    if (!drive) return false;
    // This query is additive, so the boosts are seconds: 10 from research turn a drive of 30
    // seconds into 40.
    const double seconds =
        BoostHelper::CalculateBoostedValue(drive->Duration.Seconds(), BoostQueryType::HyperDriveTime);
    // The time passed in the fight goes along with the new seconds, since GetRemainingTime
    // subtracts it from the stored time. The result tells whether the transaction was accepted.
    return transaction::TransactionDBManager::Instance().ApplyTransaction(
        transaction::UseHyperDriveTransaction(item, seconds, FightTime::SwapTimePassed(), kTellNow));
}

std::optional<BoostManager::ConsumableBoostLookup> BoostManager::LookupConsumbaleBoostTypeAndDuration(
    ConsumableItemType item) const {
    using engine::TimeSpan;
    // The duration returned for a doubler already includes its boosts, so a caller must not apply
    // them a second time.
    const auto doubler = [](TemporaryBoostType type, TimeSpan duration) {
        return ConsumableBoostLookup{type, TimeSpan::FromSeconds(SecondsOfDoubler(type, duration.Seconds()))};
    };
    const auto credits = [&](TimeSpan duration) { return doubler(TemporaryBoostType::Credits_x2, duration); };
    const auto damage = [&](TimeSpan duration) { return doubler(TemporaryBoostType::MGDamage_x2, duration); };
    // The plain duration: UseHyperDrive applies the boosts to it.
    const auto hyperDrive = [](TimeSpan duration) {
        return ConsumableBoostLookup{TemporaryBoostType::HyperDrive, duration};
    };
    switch (item) {
        case ConsumableItemType::Credits_x2_20min:
            return credits(TimeSpan::FromMinutes(20));
        case ConsumableItemType::Credits_x2_4h:
            return credits(TimeSpan::FromHours(4));
        case ConsumableItemType::Credits_x2_12h:
            return credits(TimeSpan::FromHours(12));
        case ConsumableItemType::MG_Damage_x2_20min:
            return damage(TimeSpan::FromMinutes(20));
        case ConsumableItemType::MG_Damage_x2_4h:
            return damage(TimeSpan::FromHours(4));
        case ConsumableItemType::MG_Damage_x2_12h:
            return damage(TimeSpan::FromHours(12));
        case ConsumableItemType::HyperDrive_30sec:
            return hyperDrive(TimeSpan::FromSeconds(30));
        case ConsumableItemType::HyperDrive_120sec:
            return hyperDrive(TimeSpan::FromSeconds(120));
        case ConsumableItemType::HyperDrive_4min:
            return hyperDrive(TimeSpan::FromMinutes(4));
        // Items that aren't a timed boost end here, and UseHyperDrive returns false for them
        // without a transaction.
        default:
            return std::nullopt;
    }
}

const TemporaryBoostConfig* BoostManager::GetConfig(TemporaryBoostType type) const {
    const auto* config = temporaryBoostDefinitions.Find(type);
    return config ? config->get() : nullptr;
}

// The dark-matter shop

double PermanentBoostShopEntry::Value() const {
    // Looks up what this one level adds, not the sum of all levels up to it. Without a
    // configuration the offer is worth 0.
    const auto* boost = BoostManager::Instance().Find(Type);
    return boost ? boost->value.At(CountingNumber) : 0;
}

double PermanentBoostShopEntry::Cost() const {
    // The price of this single level, read from the curve at the level that the purchase would
    // reach.
    const auto* boost = BoostManager::Instance().Find(Type);
    return boost ? boost->cost.At(CountingNumber) : 0;
}

const std::vector<PermanentBoostShopEntry>& BoostManager::GetShopList() {
    // Lives until the function returns, so it covers the counting both here and in the calls
    // below.
    const OwnShip own;
    // Removes offers for levels that the player has reached by now: at level 5 an offer for 5
    // goes, and one for 6 stays.
    std::erase_if(shopEntries, [this](const PermanentBoostShopEntry& offer) {
        return GetPermanentBoostCount(offer.Type, false) >= offer.CountingNumber;
    });
    // Each new offer counts in the next round, so one cheap boost can fill several slots with
    // levels 4, 5 and 6. The list stays shorter when no boost meets its conditions.
    while (shopEntries.size() < kShopSlots) {
        const auto next = GetRandomPermanentBoost();
        if (!next) break;
        shopEntries.push_back(*next);
    }
    // The reference shows the live list, which changes with the next call and with
    // OnPremanentBoostBought.
    return shopEntries;
}

// Leaves nothing to chance: it compares the next level of each boost whose conditions are met and
// takes the cheapest. Empty when none qualifies.
std::optional<PermanentBoostShopEntry> BoostManager::GetRandomPermanentBoost() const {
    const OwnShip own;
    std::optional<PermanentBoostShopEntry> cheapest;
    double price = 0;
    for (const PermanentBoost& boost : permanentBoostDefinitions) {
        if (!boost.config->Conditions.Evaluate()) continue;
        const int level = GetPermanentBoostCount(boost.config->Type, true) + 1;
        // With equal prices the boost that was loaded first keeps its place.
        if (cheapest && boost.cost.At(level) >= price) continue;
        cheapest = {boost.config->Type, level};
        price = boost.cost.At(level);
    }
    return cheapest;
}

bool BoostManager::Buy(const PermanentBoostShopEntry& offer) {
    transaction::BuyDarkMatterUpgradeTransaction purchase(kTellNow);
    purchase.AddUpgrade(offer.Type, 1, offer.Cost());
    // The purchase is counted only after the transaction went through. The offer stays in the list
    // here; OnPremanentBoostBought or the next GetShopList removes it.
    if (!transaction::TransactionDBManager::Instance().ApplyTransaction(purchase)) return false;
    statistics::ShopStatistics::Instance().AddPurchase("DM_" + offer.Name());
    return true;
}

std::optional<PermanentBoostShopEntry> BoostManager::OnPremanentBoostBought(size_t slot) {
    // To be called once Buy has succeeded. Otherwise the level isn't owned yet, and the offer just
    // erased could come straight back.
    if (slot >= shopEntries.size()) return std::nullopt;
    // Erased first, since GetRandomPermanentBoost skips levels that are on offer.
    const auto place = shopEntries.erase(shopEntries.begin() + static_cast<std::ptrdiff_t>(slot));
    const auto next = GetRandomPermanentBoost();
    // The new offer takes the slot of the old one, so the others keep their places. The iterator
    // is still valid, because the search in between doesn't change the list. Without a new offer
    // the list gets shorter.
    if (next) shopEntries.insert(place, *next);
    return next;
}

double BoostManager::GetDarkMatterAmountForPackages(int count) const {
    const OwnShip own;
    // A working copy of a boost's level with its price curve. At level 4, NextPrice reads the
    // curve at 5.
    struct Boost {
        const CurveTable* cost;
        int level;
        double NextPrice() const { return cost->At(level + 1); }
    };
    std::vector<Boost> boosts;
    // Offers are not counted as owned here, unlike in the search for a new offer, since they
    // haven't been paid for.
    for (const PermanentBoost& boost : permanentBoostDefinitions)
        if (boost.config->Conditions.Evaluate())
            boosts.push_back({&boost.cost, GetPermanentBoostCount(boost.config->Type, false)});
    if (boosts.empty()) return 0;
    // Comes before Buy on the same list, so that the packages are priced from where the player's
    // present dark matter would lead. The list is local, and nothing is bought for real.
    CheapestFirst::Spend(boosts, WalletManager::Instance().DarkMatter());
    return CheapestFirst::Buy(boosts, count);
}

// The stages of a boosted value

double BoostManager::CalculatePermanentBoosts(double origin, BoostQueryType query) const {
    return Combine(origin, query, GetPermanentBoostValue(query));
}

double BoostManager::CalculateTemporaryBoosts(double origin, BoostQueryType query) const {
    return Combine(origin, query, GetTemporaryBoostValue(query));
}

double BoostManager::CalculateTemporaryBoostsV2(double origin, BoostQueryType query) const {
    // Scales without looking at the kind of query; that fits because only machine gun damage and
    // the two credit queries ever get anything but 0.
    return origin * (1 + GetTemporaryBoostV2Value(query));
}

double BoostManager::CalculatePremiumBoosts(double origin, BoostQueryType query) const {
    const PermanentPremiumBoostType doubler = PremiumDoublerOf(query);
    return doubler != PermanentPremiumBoostType::None && HasPremiumBoost(doubler) ? origin + origin : origin;
}

double BoostManager::GetPermanentBoostValue(BoostQueryType query) const {
    double sum = 0;
    // Adds the levels of all boost types that act on the value before they are applied: 0.3 from
    // weapon damage and 0.2 from missile damage make 0.5. A type without a permanent configuration
    // is passed over.
    for (const BoostType type : BoostsOf(query))
        if (const PermanentBoost* boost = Find(type))
            sum += boost->value.SumUpTo(GetPermanentBoostCount(type, false));
    return sum;
}

double BoostManager::GetTemporaryBoostValue(BoostQueryType query) const {
    double sum = 0;
    // Goes through the active boosts of the fight and uses the same lists as the permanent ones to
    // decide which count.
    for (const auto& [type, boost] : temporaryMultiplicatorBoosts)
        if (matchesQuery(query, type)) sum += boost.Value;
    return sum;
}

// Returns 1 for a running doubler, which makes the factor 2, however much time is left. The timed
// damage doubler acts on the machine gun alone, whereas the permanent one covers other weapons
// too.
double BoostManager::GetTemporaryBoostV2Value(BoostQueryType query) const {
    switch (query) {
        case BoostQueryType::MachineGunDamage:
            return GetRemainingTime(TemporaryBoostType::MGDamage_x2) > 0 ? 1 : 0;
        case BoostQueryType::CreditsDropLevel:
        case BoostQueryType::CreditsDrop:
            return GetRemainingTime(TemporaryBoostType::Credits_x2) > 0 ? 1 : 0;
        default:
            return 0;
    }
}

bool BoostManager::matchesQuery(BoostQueryType query, BoostType type) {
    // For a query without a list the span is empty, so nothing matches.
    return std::ranges::count(BoostsOf(query), type) > 0;
}

}  // namespace velmora
