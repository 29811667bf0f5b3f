#pragma once

// Research in the tech tree. Each category works on one entry at a time: it is started for items, may be sped
// up, and has to be claimed once its time is over. Times are UTC.

#include <string>

#include "actions/Booking.h"
#include "gamedb/TransactionFields.h"

namespace velmora::transaction {

class StartResearchTransaction : public TransactionOf<StartResearchTransaction> {
public:
    StartResearchTransaction() = default;
    StartResearchTransaction(std::string category, std::string id)
        : category(std::move(category)), id(std::move(id)) {}
    void SetTiming(engine::DateTime utcNow, float seconds) {
        start = utcNow;
        duration = seconds;
    }
    void AddCost(ConsumableItemType item, int amount) { cost[item] += amount; }

    void Fields(auto& f) { f("ca", category), f("id", id), f("st", start), f("du", duration), f("co", cost); }
    bool CheckPreConditions(const TransactionDB& db) const override;
    void Apply(TransactionDB& db, bool reApply) override;

private:
    std::string category, id;
    engine::DateTime start;
    float duration = 0;
    ItemCounts cost;
};

/// Takes time off a research, for an advert, for crystals or for items.
class SpeedupResearchTransaction : public TransactionOf<SpeedupResearchTransaction> {
public:
    enum class CostType { Ad, Currency, Item };

    explicit SpeedupResearchTransaction(std::string category = {}, float extra = 0)
        : category(std::move(category)), extra(extra) {}
    void SetAdWatched() { costType = CostType::Ad; }
    void SetCurrencyCost(Currency currency, double amount);
    void SetItemCost(ConsumableItemType item, int amount);

    void Fields(auto& f) {
        f("ca", category), f("ex", extra), f("ct", costType), f("cu", currency), f("it", itemType);
        f("co", costAmount);
    }
    bool CheckPreConditions(const TransactionDB& db) const override;
    void Apply(TransactionDB& db, bool reApply) override;

private:
    std::string category;
    float extra;
    CostType costType = CostType::Ad;
    Currency currency = Currency::Credits;
    ConsumableItemType itemType{};
    double costAmount = 0;
};

class ClaimResearchTransaction : public TransactionOf<ClaimResearchTransaction> {
public:
    ClaimResearchTransaction() = default;
    ClaimResearchTransaction(std::string category, std::string id, engine::DateTime utcNow)
        : category(std::move(category)), id(std::move(id)), claimedAt(utcNow) {}

    void Fields(auto& f) { f("ca", category), f("id", id), f("time", claimedAt); }
    bool CheckPreConditions(const TransactionDB& db) const override;
    void Apply(TransactionDB& db, bool reApply) override;

private:
    std::string category, id;
    engine::DateTime claimedAt;
};

/// Only read from old records: a level that took no research time.
class TechtreeUpgradeTransaction : public TransactionOf<TechtreeUpgradeTransaction> {
public:
    explicit TechtreeUpgradeTransaction(std::string techtreeId = {}) : techtreeId(std::move(techtreeId)) {}
    void AddCost(ConsumableItemType item, int amount) { cost[item] += amount; }

    void Fields(auto& f) { f("id", techtreeId), f("co", cost); }
    bool CheckPreConditions(const TransactionDB& db) const override { return HasItems(db, cost); }
    void Apply(TransactionDB& db, bool reApply) override;

private:
    std::string techtreeId;
    ItemCounts cost;
};

}  // namespace velmora::transaction
