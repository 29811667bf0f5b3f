#pragma once

// An event's rewards besides its boss fights: the reward chest that takes tokens, the chests on the event's
// map; also energy for crystals, and the return to the first boss.

#include <string>

#include "actions/Booking.h"
#include "gamedb/TransactionFields.h"

namespace velmora::transaction {

/// The next reward of an event's chest.
class EventReward {
public:
    EventReward() = default;
    EventReward(std::string eventId, std::string eventName, int rewardIdx)
        : eventId(std::move(eventId)), eventName(std::move(eventName)), rewardIdx(rewardIdx) {}
    void SetUsedTokens(ConsumableItemType token, int amount) {
        eventToken = token;
        tokenAmount = amount;
    }
    void AddItem(ConsumableItemType item, int amount) { items[item] += amount; }
    void AddFragments(const std::string& id, int amount) { fragments[id] += amount; }
    void AddCurrency(Currency currency, double amount) { currencies[currency] += amount; }
    /// False for what no event's chest can hold.
    bool Add(const Reward& reward);

    void Fields(auto& f) {
        f("id", eventId), f("na", eventName), f("idx", rewardIdx), f("tt", eventToken), f("ta", tokenAmount);
        f("it", items), f("fr", fragments), f("cu", currencies);
    }

protected:
    bool IsNextAndPaid(const TransactionDB& db) const;
    void Give(TransactionDB& db) const;

    std::string eventId, eventName;
    int32_t rewardIdx = 0;
    ConsumableItemType eventToken{};
    int32_t tokenAmount = 0;
    ItemCounts items;
    FragmentCounts fragments;
    OrderedMap<Currency, double> currencies;
};

class TakeEventRewardTransaction_v2 : public TransactionOf<TakeEventRewardTransaction_v2>,
                                      public EventReward {
public:
    using EventReward::EventReward;
    bool CheckPreConditions(const TransactionDB& db) const override { return IsNextAndPaid(db); }
    void Apply(TransactionDB& db, bool reApply) override;
};

/// Only read from old records: this version didn't take the tokens from the player.
class TakeEventRewardTransaction : public TransactionOf<TakeEventRewardTransaction>, public EventReward {
public:
    using EventReward::EventReward;
    bool CheckPreConditions(const TransactionDB& db) const override { return IsNextAndPaid(db); }
    void Apply(TransactionDB& db, bool) override { Give(db); }
};

/// A chest that stands on the event's map in place of a boss.
class OpenEventMapChestTransaction : public TransactionOf<OpenEventMapChestTransaction> {
public:
    OpenEventMapChestTransaction() = default;
    OpenEventMapChestTransaction(std::string eventId, int eventProgress)
        : eventId(std::move(eventId)), eventProgress(eventProgress) {}
    void AddItem(ConsumableItemType item, int amount) { items[item] += amount; }
    /// False for everything but items.
    bool Add(const Reward& reward);

    void Fields(auto& f) { f("id", eventId), f("ep", eventProgress), f("it", items); }
    bool CheckPreConditions(const TransactionDB& db) const override;
    void Apply(TransactionDB& db, bool reApply) override;

private:
    std::string eventId;
    int32_t eventProgress = 0;
    ItemCounts items;
};

class RefillEnergyTransaction : public TransactionOf<RefillEnergyTransaction> {
public:
    RefillEnergyTransaction() = default;
    RefillEnergyTransaction(int crystals, EnergyTypes type, int amount, engine::DateTime utcNow)
        : crystals(crystals), type(type), amount(amount), boughtAt(utcNow) {}

    void Fields(auto& f) { f("cr", crystals), f("et", type), f("ea", amount), f("etime", boughtAt); }
    bool CheckPreConditions(const TransactionDB& db) const override;
    void Apply(TransactionDB& db, bool reApply) override;

private:
    int32_t crystals = 0;
    EnergyTypes type{};
    int32_t amount = 0;
    engine::DateTime boughtAt;
};

/// Back to the event's first boss, once a calendar day.
class ResetEventProgressTransaction : public TransactionOf<ResetEventProgressTransaction> {
public:
    explicit ResetEventProgressTransaction(std::string eventId = {}, engine::DateTime localDay = {})
        : eventId(std::move(eventId)), resetAt(localDay) {}

    void Fields(auto& f) { f("id", eventId), f("time", resetAt); }
    bool CheckPreConditions(const TransactionDB& db) const override;
    void Apply(TransactionDB& db, bool reApply) override;

private:
    std::string eventId;
    engine::DateTime resetAt;
};

}  // namespace velmora::transaction
