#pragma once

// What the player spends or switches in a fight: repair kits, boosts that last a while, bounty rushes and
// abilities. A running boost is extended; the time played since the last record is subtracted first.

#include <string>
#include <vector>

#include "core/BoostTypes.h"
#include "core/ItemTypes.h"
#include "gamedb/TransactionFields.h"

namespace velmora::transaction {

/// Continues the fight after the ship was destroyed, for a repair kit or for crystals.
class UseRepairKitTransaction : public TransactionOf<UseRepairKitTransaction> {
public:
    explicit UseRepairKitTransaction(bool withEvents = false) : withItem(true), withEvents(withEvents) {}
    UseRepairKitTransaction(double cost, bool withEvents)
        : withItem(false), cost(cost), withEvents(withEvents) {}

    void Fields(auto& f) { f("wi", withItem), f("co", cost); }
    bool CheckPreConditions(const TransactionDB& db) const override;
    void Apply(TransactionDB& db, bool reApply) override;

private:
    bool withItem;
    double cost = 0;
    bool withEvents;
};

/// An item, or a watched advert in its place, and the seconds that it adds to a boost.
class BoostItem {
public:
    BoostItem() = default;
    BoostItem(ConsumableItemType item, double timeToAdd, double elapsedTime, bool withEvents)
        : item(item), timeToAdd(timeToAdd), elapsedTime(elapsedTime), withEvents(withEvents) {}

protected:
    bool HasItem(const TransactionDB& db) const;
    void TakeItem(TransactionDB& db) const;
    void StartBoost(TransactionDB& db, TemporaryBoostType boost) const;

    ConsumableItemType item{};
    double timeToAdd = 0;
    double elapsedTime = 0;
    bool withEvents = false;
};

class UseHyperDriveTransaction : public TransactionOf<UseHyperDriveTransaction>, public BoostItem {
public:
    using BoostItem::BoostItem;

    void Fields(auto& f) { f("it", item), f("ta", timeToAdd), f("et", elapsedTime); }
    bool CheckPreConditions(const TransactionDB& db) const override { return HasItem(db); }
    void Apply(TransactionDB& db, bool reApply) override;
};

/// Doubles something for a while. With adWatched no item is needed.
template <class Self, TemporaryBoostType kBoost>
class UseDoublerTransaction : public TransactionOf<Self>, public BoostItem {
public:
    UseDoublerTransaction() = default;
    UseDoublerTransaction(ConsumableItemType item, double timeToAdd, bool adWatched, double elapsedTime,
                          bool withEvents)
        : BoostItem(item, timeToAdd, elapsedTime, withEvents), adWatched(adWatched) {}

    void Fields(auto& f) { f("it", item), f("ta", timeToAdd), f("et", elapsedTime), f("ad", adWatched); }
    bool CheckPreConditions(const TransactionDB& db) const override { return adWatched || HasItem(db); }
    void Apply(TransactionDB& db, bool) override {
        if (!adWatched) TakeItem(db);
        StartBoost(db, kBoost);
    }

private:
    bool adWatched = false;
};

class UseDoubleCreditsItemTransaction
    : public UseDoublerTransaction<UseDoubleCreditsItemTransaction, TemporaryBoostType::Credits_x2> {
public:
    using UseDoublerTransaction::UseDoublerTransaction;
};

class UseDoubleMGDamageItemTransaction
    : public UseDoublerTransaction<UseDoubleMGDamageItemTransaction, TemporaryBoostType::MGDamage_x2> {
public:
    using UseDoublerTransaction::UseDoublerTransaction;
};

class UseBountyRushTransaction : public TransactionOf<UseBountyRushTransaction> {
public:
    explicit UseBountyRushTransaction(ConsumableItemType item = {}, int rushCount = 0)
        : item(item), rushCount(rushCount) {}

    void Fields(auto& f) { f("it", item), f("co", rushCount); }
    bool CheckPreConditions(const TransactionDB& db) const override;
    void Apply(TransactionDB& db, bool reApply) override;

private:
    ConsumableItemType item;
    int32_t rushCount;
};

/// Each boss fight uses up one bounty rush, won or lost.
class ReduceBountyRushTransaction : public TransactionOf<ReduceBountyRushTransaction> {
public:
    void Fields(auto&) {}
    bool CheckPreConditions(const TransactionDB& db) const override;
    void Apply(TransactionDB& db, bool reApply) override;
};

/// An ability fired. Neighbouring records merge into one list, whose length is their DBIncrement.
class UseTechTransaction : public MergingTransactionOf<UseTechTransaction> {
public:
    struct TechEntry {
        engine::DateTime timestamp;
        std::string id;

        void Fields(BinaryFields& f) { f(timestamp, id); }
        void Fields(JsonFields& f) { f("id", id), f("ts", timestamp); }
    };

    UseTechTransaction() = default;
    UseTechTransaction(const std::string& id, engine::DateTime time, bool withEvents)
        : usedTechs{{time, id}}, withEvents(withEvents) {}

    void Fields(auto& f) { f("te", usedTechs); }
    int DBIncrement() const override { return static_cast<int>(usedTechs.size()); }
    void Add(const UseTechTransaction& other);
    void Apply(TransactionDB& db, bool reApply) override;

private:
    std::vector<TechEntry> usedTechs;
    bool withEvents = false;
};

/// Puts an ability into a slot of the ship, or clears the slot.
class AssignTechTransaction : public MergingTransactionOf<AssignTechTransaction, 256> {
public:
    AssignTechTransaction() = default;
    /// An empty id clears the slot.
    AssignTechTransaction(int slot, const std::string& id, bool withEvents)
        : assignments{{slot, id.empty() ? "<empty>" : id}}, withEvents(withEvents) {}

    void Fields(BinaryFields& f) { f(assignments, dbInc); }
    void Fields(JsonFields& f) { f("dbi", dbInc), f("te", Pairs(assignments, "s", "id")); }
    void Add(const AssignTechTransaction& other);
    void Apply(TransactionDB& db, bool reApply) override;

private:
    OrderedMap<int32_t, std::string> assignments;
    bool withEvents = false;
};

}  // namespace velmora::transaction
