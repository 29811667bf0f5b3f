/*
 * Defines the records of event fights: a shared base carries the energy and the borrowed ship, and
 * two branches add the data of a loss or a win. The win is one template over its version number,
 * which decides at compile time which setters can be called and which fields are stored. A caller
 * fills the record through the setters; CheckPreConditions and Apply then hand over to CanPay and
 * Book in the base class.
 */
#pragma once

// Fights against the bosses of an event. Each costs energy. Damage stays until the boss is destroyed; the
// points of a win may buy the event's next boss reward at once.

#include <string>

#include "actions/Booking.h"
#include "gamedb/TransactionFields.h"

namespace velmora::transaction {

/// What every event fight has in common, won or lost.
class EventFight {
public:
    // The start time belongs to the amount: ReduceEnergy gets both. It also serves as the time of
    // the last fight, for a loss and for wins from version 5 on.
    void SetEnergyUsage(EnergyTypes type, float amount, engine::DateTime utcStart) {
        energyType = type;
        energyAmount = amount;
        energyTimestamp = utcStart;
    }
    /// The fight was flown with a friend's ship.
    void SetFriendId(std::string id, engine::DateTime localStart) {
        friendId = std::move(id);
        friendTime = localStart;
    }

protected:
    void CountBorrowedShip(TransactionDB& db) const;

    std::string eventId;
    EnergyTypes energyType{};
    float energyAmount = 0;
    engine::DateTime energyTimestamp;
    // This marker stays in the record when no friend is set, and CountBorrowedShip skips it.
    std::string friendId = "<empty>";
    engine::DateTime friendTime;
};

/// The boss won or got away.
class EventBossDamageTransaction : public TransactionOf<EventBossDamageTransaction>, public EventFight {
public:
    explicit EventBossDamageTransaction(std::string eventId = {}) { this->eventId = std::move(eventId); }
    /// The total damage to this boss, including earlier fights.
    void SetDamage(double damage) { this->damage = damage; }

    void Fields(auto& f) {
        f("id", eventId), f("da", damage), f("et", energyType), f("ea", energyAmount);
        f("etime", energyTimestamp), f("fid", friendId), f("ftime", friendTime);
    }
    void Apply(TransactionDB& db, bool reApply) override;

private:
    // Apply stores this value as the boss's damage instead of adding it, so a caller who passed
    // only the damage of one fight would lose the earlier fights.
    double damage = 0;
};

/// A destroyed boss, with the fields of all versions of the record.
class EventBossWin : public EventFight {
protected:
    // True if the stock holds a doubler, when one is used, and enough points for the price. Book
    // doesn't repeat this check.
    bool CanPay(const TransactionDB& db) const;
    void Book(TransactionDB& db, int version) const;

    int32_t experiencePoints = 0;
    // The summed price of the rewards. It stays 0 before version 4, so Book then deducts no
    // points.
    int32_t epCost = 0;
    ConsumableItemType epItemType = ConsumableItemType::Christmas_2017_EP;  // for versions without this field
    ConsumableItemType epDoublerType = ConsumableItemType::None;
    ItemCounts itemRewards;
    std::string bossRewardId = "<empty>";
    // Zero means that the win bought no boss reward; from version 4 on, Book then leaves the
    // counter alone.
    int32_t bossRewardInc = 0;
};

// A setter whose requires clause fails can't be called. This keeps a doubler out of a version 4
// record, for example, whose fields have no place for it.
template <class Self, int kVersion>
class EventBossDestroyedOf : public TransactionOf<Self>, public EventBossWin {
public:
    explicit EventBossDestroyedOf(std::string eventId = {}) { this->eventId = std::move(eventId); }

    void SetEP(int ep) requires(kVersion < 3) { experiencePoints = ep; }
    void SetEP(int ep, ConsumableItemType itemType) requires(kVersion == 3 || kVersion == 4) {
        experiencePoints = ep;
        epItemType = itemType;
    }
    void SetEP(int ep, ConsumableItemType itemType, ConsumableItemType doublerType) requires(kVersion >= 5) {
        experiencePoints = ep;
        epItemType = itemType;
        epDoublerType = doublerType;
    }
    void AddItemReward(ConsumableItemType item, int amount) requires(kVersion == 2 || kVersion == 3) {
        itemRewards[item] += amount;
    }
    // Costs add up over the calls: two rewards at 40 and 60 points make a price of 100. The same
    // item added twice becomes one entry with the summed amount.
    void AddItemReward(ConsumableItemType item, int amount, int cost) requires(kVersion >= 4) {
        itemRewards[item] += amount;
        epCost += cost;
    }
    void SetBossRewardInc(int amount) requires(kVersion == 2 || kVersion == 3) { bossRewardInc = amount; }
    // From version 4 on, taken rewards are counted under this id; earlier versions count them
    // under the event id.
    void SetBossRewardInc(std::string id, int amount) requires(kVersion >= 4) {
        bossRewardId = std::move(id);
        bossRewardInc = amount;
    }

    // The values carry no keys here, so only their order tells them apart. Moving a line or
    // changing a version condition would make existing records of that version unreadable.
    void Fields(BinaryFields& f) {
        f(eventId, experiencePoints);
        if (kVersion >= 4) f(epCost);
        if (kVersion >= 3) f(epItemType);
        if (kVersion >= 5) f(epDoublerType);
        f(energyType, energyAmount, energyTimestamp);
        if (kVersion >= 2) f(itemRewards);
        if (kVersion >= 4) f(bossRewardId);
        if (kVersion >= 2) f(bossRewardInc, friendId, friendTime);
    }
    // Holds the same values as the binary form for each version, but in another order, so a new
    // field must be added to both lists under the same version condition.
    void Fields(JsonFields& f) {
        f("id", eventId);
        if (kVersion >= 3) f("epit", epItemType);
        f("ep", experiencePoints);
        if (kVersion >= 4) f("epc", epCost);
        f("et", energyType);
        if (kVersion >= 5) f("epdt", epDoublerType);
        f("ea", energyAmount), f("etime", energyTimestamp);
        if (kVersion >= 2) f("ir", itemRewards), f("bri", bossRewardInc);
        if (kVersion >= 4) f("brid", bossRewardId);
        if (kVersion >= 2) f("fid", friendId), f("ftime", friendTime);
    }
    // Records before version 4 have no price to pay and are accepted without a look at the stock.
    bool CheckPreConditions(const TransactionDB& db) const override { return kVersion < 4 || CanPay(db); }
    void Apply(TransactionDB& db, bool) override { Book(db, kVersion); }
};

class EventBossDestroyedTransaction_v5 : public EventBossDestroyedOf<EventBossDestroyedTransaction_v5, 5> {
public:
    using EventBossDestroyedOf::EventBossDestroyedOf;
};

// Only read from old records.
class EventBossDestroyedTransaction : public EventBossDestroyedOf<EventBossDestroyedTransaction, 1> {
public:
    using EventBossDestroyedOf::EventBossDestroyedOf;
};
class EventBossDestroyedTransaction_v2 : public EventBossDestroyedOf<EventBossDestroyedTransaction_v2, 2> {
public:
    using EventBossDestroyedOf::EventBossDestroyedOf;
};
class EventBossDestroyedTransaction_v3 : public EventBossDestroyedOf<EventBossDestroyedTransaction_v3, 3> {
public:
    using EventBossDestroyedOf::EventBossDestroyedOf;
};
class EventBossDestroyedTransaction_v4 : public EventBossDestroyedOf<EventBossDestroyedTransaction_v4, 4> {
public:
    using EventBossDestroyedOf::EventBossDestroyedOf;
};

}  // namespace velmora::transaction
