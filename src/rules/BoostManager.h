#pragma once

// All that boosts the player apart from ship parts and research: levels bought with dark matter, boosts of
// the running fight, doublers that an item starts for some time, and those that were bought for good. It also
// keeps the shop in which dark matter buys the next levels.

#include <memory>
#include <optional>
#include <vector>

#include "core/BoostTypes.h"
#include "core/ItemTypes.h"
#include "core/OrderedMap.h"
#include "engine/Callback.h"
#include "engine/EnumNames.h"
#include "engine/Routine.h"
#include "engine/Time.h"
#include "rules/CurveTable.h"
#include "rules/Manager.h"

namespace velmora {

class BoostDefinitionConfig;
class PermanentBoostConfig;
class TemporaryBoostConfig;

/// What a slot of the dark-matter shop offers: one level of a boost.
struct PermanentBoostShopEntry {
    BoostType Type{};
    int32_t CountingNumber = 0;  // the level

    double Value() const;  // what this level adds
    double Cost() const;   // in dark matter
    /// "HullInc_4", by which tutorials and statistics know it.
    std::string Name() const {
        return std::string(engine::EnumName(Type)) + "_" + std::to_string(CountingNumber);
    }
    bool operator==(const PermanentBoostShopEntry&) const = default;
};

/// An owned boost, as sent with tracking events.
struct PermanantBoostEntry {
    BoostType type{};
    int32_t level = 0;

    void Fields(auto& f) { f("type", type), f("level", level); }
};

class BoostManager : public Manager<BoostManager> {
public:
    using TemporaryBoostType = velmora::TemporaryBoostType;
    /// The boost that an item starts, and for how long.
    struct ConsumableBoostLookup {
        TemporaryBoostType Type{};
        engine::TimeSpan Duration;
    };

    BoostManager();
    ~BoostManager() override;
    engine::Routine InitCo();

    engine::Event<> BoostsUpdated;
    void NotifyUpdatedBoosts() { BoostsUpdated(); }

    // Permanent boosts

    /// The level owned; with the shop, the highest that is owned or on offer.
    int GetPermanentBoostCount(BoostType type, bool withShop) const;
    const PermanentBoostConfig* GetPermanentBoostConfigByType(BoostType type) const;
    const BoostDefinitionConfig* GetBoostDefinitionByType(BoostType type) const;
    /// What the screens show as the boost of a value: a sum for added ones, else a factor. It can include the
    /// boosts of this fight, which then count twice.
    double GetBoostedValue(BoostQueryType query, bool permanentOnly = true) const;
    bool HasPremiumBoost(PermanentPremiumBoostType type) const;
    /// The player's own boosts, even while a friend's ship is flown.
    std::vector<PermanantBoostEntry> GetPermanantBoostTrackingData() const;
    /// Sets a friend's boost level while their ship is flown. Call NotifyUpdatedBoosts when all are set.
    void OverridePermanentBoost(BoostType type, int level) { overriddenPermanentBoosts[type] = level; }
    void ClearOverridenPermanentBoost() { overriddenPermanentBoosts.Clear(); }

    // Boosts of this fight

    void AddTemporaryMultiplicatorBoost(BoostType type, double value);
    void SetTemporaryMultiplicatorBoost(BoostType type, double value);
    /// Reverts AddTemporaryMultiplicatorBoost with the same value.
    void RemoveTemporaryMultiplicatorBoost(BoostType type, double value);
    void ClearTemporaryMultiplicatorBoost(BoostType type);
    void ResetTemporaryBoosts();
    bool HasTemporaryBoost(BoostQueryType query) const;
    double GetTemporaryBoostMultiplicator(BoostQueryType query) const {
        return 1 + GetTemporaryBoostValue(query);
    }

    // Boosts for some time

    /// In seconds, minus the time fought that isn't booked yet (FightTime.h).
    double GetRemainingTime(TemporaryBoostType type) const;
    /// Research makes a doubler last longer.
    static double SecondsOfDoubler(TemporaryBoostType type, double seconds);
    /// None for an item that starts no such boost.
    std::optional<ConsumableBoostLookup> LookupConsumbaleBoostTypeAndDuration(ConsumableItemType item) const;
    const TemporaryBoostConfig* GetConfig(TemporaryBoostType type) const;
    /// Uses one such item of the player. Research makes the hyper drive last longer.
    static bool UseHyperDrive(ConsumableItemType item);

    // The dark-matter shop

    static constexpr size_t kShopSlots = 6;
    /// Fewer than six when nothing else may be sold yet. Levels already bought are replaced by the next ones.
    const std::vector<PermanentBoostShopEntry>& GetShopList();
    /// The next list starts with the cheapest levels again.
    void ClearShopList() { shopEntries.clear(); }
    /// The cheapest level that isn't owned or on offer.
    std::optional<PermanentBoostShopEntry> GetRandomPermanentBoost() const;
    /// Books one offer for its dark matter. False when there is too little.
    static bool Buy(const PermanentBoostShopEntry& offer);
    /// After the purchase is booked: puts the next offer into the slot and returns it.
    std::optional<PermanentBoostShopEntry> OnPremanentBoostBought(size_t slot);
    /// What that many of the cheapest levels will cost once the player has spent what they have.
    double GetDarkMatterAmountForPackages(int count) const;

    // The stages of a boosted value, see BoostHelper

    double CalculatePermanentBoosts(double origin, BoostQueryType query) const;
    double CalculateTemporaryBoosts(double origin, BoostQueryType query) const;
    double CalculateTemporaryBoostsV2(double origin, BoostQueryType query) const;
    double CalculatePremiumBoosts(double origin, BoostQueryType query) const;
    double GetPermanentBoostValue(BoostQueryType query) const;
    double GetTemporaryBoostValue(BoostQueryType query) const;
    double GetTemporaryBoostV2Value(BoostQueryType query) const;
    static bool matchesQuery(BoostQueryType query, BoostType type);

private:
    friend struct PermanentBoostShopEntry;
    struct BoostEntry {
        double Value = 0;
        int Count = 0;
    };
    struct PermanentBoost;

    const PermanentBoost* Find(BoostType type) const;

    OrderedMap<BoostType, int> overriddenPermanentBoosts;
    OrderedMap<BoostType, BoostEntry> temporaryMultiplicatorBoosts;
    std::vector<PermanentBoostShopEntry> shopEntries;
    std::vector<PermanentBoost> permanentBoostDefinitions;  // in loading order
    OrderedMap<BoostType, std::shared_ptr<const BoostDefinitionConfig>> boostDefinitions;
    OrderedMap<TemporaryBoostType, std::shared_ptr<const TemporaryBoostConfig>> temporaryBoostDefinitions;
};

}  // namespace velmora
