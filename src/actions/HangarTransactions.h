/*
 * These records gather hangar actions in maps keyed by property, part or item, so that several
 * actions fit into one record. Callers fill them through a constructor or the small adders, and
 * Fields describes their stored form, often with one overload for binary and one for JSON. Records
 * that cost something override CheckPreConditions, and Apply books the result. The two that mark
 * things as seen hold a single id and don't merge.
 */
#pragma once

// Work on the ship outside a fight: upgrades for credits, parts and colours, what was looked at, fragments
// out of booster tokens, and permanent boosts for dark matter.

#include <string>

#include "actions/Booking.h"
#include "core/BoostTypes.h"
#include "core/ShipTypes.h"
#include "gamedb/TransactionFields.h"

namespace velmora::transaction {

// Holds the steps for each property and one price for all of them together. A new record has one
// property; more come in through Add.
class UpgradeShipPropertyTransaction : public MergingTransactionOf<UpgradeShipPropertyTransaction, 256> {
public:
    UpgradeShipPropertyTransaction() = default;
    UpgradeShipPropertyTransaction(ShipPropertyType type, int upgradeSteps, double cost, bool withEvents)
        : upgrades{{type, upgradeSteps}}, cost(cost), withEvents(withEvents) {}

    // The binary form puts cost before dbInc, while the JSON form names dbInc first. The binary
    // order has to stay as it is, because cost and dbInc have no names there.
    void Fields(BinaryFields& f) { f("up", ByteKeyPairs(upgrades, "t", "s")), f(cost, dbInc); }
    void Fields(JsonFields& f) { f("up", Pairs(upgrades, "t", "s")), f("dbi", dbInc), f("co", cost); }
    void Add(const UpgradeShipPropertyTransaction& other);
    bool CheckPreConditions(const TransactionDB& db) const override;
    void Apply(TransactionDB& db, bool reApply) override;

private:
    OrderedMap<ShipPropertyType, int32_t> upgrades;
    double cost = 0;
    // Not stored, so a record read from the log raises no upgrade or credit notifications.
    bool withEvents = false;
};

/// Parts and colours that are fitted to the ship. The log doesn't store dbInc, which is always 1 there.
class SelectShipPartTransaction : public MergingTransactionOf<SelectShipPartTransaction, 256> {
public:
    // Choosing again for the same part type overwrites the earlier choice, so only the last one is
    // recorded.
    void SelectShipPart(ShipPartType type, const std::string& id) { selectedParts[type] = id; }
    void SelectShipColor(ShipPartType type, ShipColorStyle style) { selectedColors[type] = style; }

    void Fields(BinaryFields& f) { f(selectedParts, selectedColors); }
    void Fields(JsonFields& f) {
        f("dbi", dbInc), f("pa", Pairs(selectedParts, "t", "id")), f("st", Pairs(selectedColors, "t", "s"));
    }
    void Add(const SelectShipPartTransaction& other);
    void Apply(TransactionDB& db, bool reApply) override;

private:
    // Part and colour are separate maps: a type can appear in one without the other, and then only
    // that side of the ship's configuration changes.
    OrderedMap<ShipPartType, std::string> selectedParts;
    OrderedMap<ShipPartType, ShipColorStyle> selectedColors;
};

/// The player has seen a part at this tier.
class MarkShipPartTransaction : public TransactionOf<MarkShipPartTransaction> {
public:
    explicit MarkShipPartTransaction(std::string id = {}, int tier = 0) : id(std::move(id)), tier(tier) {}

    void Fields(auto& f) { f("id", id), f("t", tier); }
    void Apply(TransactionDB& db, bool reApply) override;

private:
    std::string id;
    int32_t tier;
};

/// The player has seen an ability.
class MarkTechTransaction : public TransactionOf<MarkTechTransaction> {
public:
    explicit MarkTechTransaction(std::string id = {}) : id(std::move(id)) {}

    void Fields(auto& f) { f("id", id); }
    void Apply(TransactionDB& db, bool reApply) override;

private:
    std::string id;
};

/// Fragments drawn for booster tokens. The log doesn't store dbInc, which is always 1 there.
class UseBoosterTransaction : public MergingTransactionOf<UseBoosterTransaction> {
public:
    // A missing key starts at 0, so amounts for the same item add up: 2 and then 3 give a cost of
    // 5.
    void AddCost(ConsumableItemType item, int amount) { costs[item] += amount; }
    void AddShipPart(const std::string& id, int fragments) { shipParts[id] += fragments; }

    void Fields(BinaryFields& f) { f(costs, shipParts); }
    void Fields(JsonFields& f) {
        f("dbi", dbInc), f("co", Pairs(costs, "it", "co")), f("pa", Pairs(shipParts, "id", "co"));
    }
    void Add(const UseBoosterTransaction& other);
    // Tests the summed costs, so all draws gathered in the record must be affordable together.
    bool CheckPreConditions(const TransactionDB& db) const override { return HasItems(db, costs); }
    void Apply(TransactionDB& db, bool reApply) override;

private:
    ItemCounts costs;
    FragmentCounts shipParts;
};

class BuyDarkMatterUpgradeTransaction : public MergingTransactionOf<BuyDarkMatterUpgradeTransaction> {
public:
    explicit BuyDarkMatterUpgradeTransaction(bool withEvents = false) : withEvents(withEvents) {}
    // The dark matter is the price of the whole call and isn't multiplied by amount: 2 levels for
    // 30 and then 1 level for 20 give 3 levels for 50.
    void AddUpgrade(BoostType type, int amount, double darkMatter) {
        upgrades[type] += amount;
        // The parameter hides the member of the same name, hence this->.
        this->darkMatter += darkMatter;
    }

    // Positional, so the order is part of the format; dbInc comes last here but first in JSON.
    void Fields(BinaryFields& f) { f(darkMatter, upgrades, dbInc); }
    void Fields(JsonFields& f) { f("dbi", dbInc), f("dm", darkMatter), f("up", Pairs(upgrades, "t", "co")); }
    void Add(const BuyDarkMatterUpgradeTransaction& other);
    bool CheckPreConditions(const TransactionDB& db) const override;
    void Apply(TransactionDB& db, bool reApply) override;

private:
    double darkMatter = 0;
    OrderedMap<BoostType, int32_t> upgrades;
    // Left out of Fields, so it is false for a record that was read back.
    bool withEvents;
};

}  // namespace velmora::transaction
