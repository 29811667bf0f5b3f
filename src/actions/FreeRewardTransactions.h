/*
 * Free rewards are kept as records: setters or a constructor fill one, Fields lists what is
 * stored, and Apply books it into the TransactionDB. Where a reward can be of several kinds, the
 * record holds a kind plus separate slots for its details, and the kind tells which slot counts.
 * Both chest records share these slots through FlyingChest. The calendar and the wheel also
 * override CheckPreConditions, which looks at the database without changing it, while the advert
 * record can merge with others of its type.
 */
#pragma once

// Rewards that cost nothing: chests that fly by in the level, the daily calendar, the wheel of fortune, and
// crystals for an advert.

#include <string>
#include <vector>

#include "core/Reward.h"
#include "core/ShopTypes.h"
#include "gamedb/TransactionFields.h"

namespace velmora::transaction {

/// A flying chest: what was in it, and whether the player watched the advert that opens it.
class FlyingChest {
public:
    // Sets the kind and its own slot only, so the last setter called decides what the chest holds,
    // and a slot filled by an earlier call keeps its old value.
    void SetCurrencyReward(Currency currency, double amount) {
        rewardType = kCurrency;
        this->currency = currency;
        this->amount = amount;
    }
    void SetItemReward(ConsumableItemType item, double amount) {
        rewardType = kItem;
        itemType = item;
        this->amount = amount;
    }

protected:
    // These numbers are stored through rewardType, so changing one would alter the meaning of
    // chests already written. FlyingChest has no setter for kEnergy; that one is in
    // OpenChestTransaction_v2.
    static constexpr uint8_t kCurrency = 0, kItem = 1, kEnergy = 2;

    void Open(TransactionDB& db, engine::DateTime time) const;

    bool adWatched = false;
    uint8_t rewardType = kCurrency;
    Currency currency = Currency::Credits;
    ConsumableItemType itemType{};
    double amount = 0;
};

// The energy fields live here and not in FlyingChest, because the older record shares that base
// and has no place for them in its format.
class OpenChestTransaction_v2 : public TransactionOf<OpenChestTransaction_v2>, public FlyingChest {
public:
    explicit OpenChestTransaction_v2(bool adWatched = false) { this->adWatched = adWatched; }
    void SetEnergyReward(EnergyTypes type, double amount, engine::DateTime utcNow) {
        rewardType = kEnergy;
        energyType = type;
        this->amount = amount;
        energyTime = utcNow;
    }
    /// False for what no chest can hold.
    bool Add(const Reward& reward);

    // Binary fields carry no names, so their order is the format. The two energy fields stand
    // before amount, whereas in the older record amount follows itemType directly; swapping them
    // would misread stored chests.
    void Fields(BinaryFields& f) {
        f(adWatched, rewardType, currency, itemType, energyType, energyTime, amount);
    }
    void Fields(JsonFields& f) {
        f("ad", adWatched), f("t", rewardType), f("cu", currency), f("it", itemType), f("et", energyType);
        // "time" is passed as a temporary made from the timestamp, so no member is filled from it.
        // "etime" is a real field, the moment given to SetEnergyReward.
        f("co", amount), f.Copy("time", engine::DateTime(timestamp)), f("etime", energyTime);
    }
    void Apply(TransactionDB& db, bool reApply) override;

private:
    EnergyTypes energyType{};
    engine::DateTime energyTime;
};

/// Only read from old records: in this version a chest couldn't give energy.
class OpenChestTransaction : public TransactionOf<OpenChestTransaction>, public FlyingChest {
public:
    void Fields(BinaryFields& f) { f(adWatched, rewardType, currency, itemType, amount); }
    void Fields(JsonFields& f) {
        f("ad", adWatched), f("t", rewardType), f("cu", currency), f("it", itemType), f("co", amount);
        f.Copy("time", engine::DateTime(timestamp));
    }
    // Without energy there is no second time to keep, so the record's own timestamp is what Open
    // gets.
    void Apply(TransactionDB& db, bool) override { Open(db, engine::DateTime(timestamp)); }
};

/// The chest that comes next.
class SetCurrentChestTransaction : public TransactionOf<SetCurrentChestTransaction> {
public:
    // With no argument the id is null, which is not the same as an empty text.
    explicit SetCurrentChestTransaction(NullableText id = {}) : id(std::move(id)) {}

    void Fields(auto& f) { f("id", id); }
    void Apply(TransactionDB& db, bool reApply) override;

private:
    NullableText id;
};

/// Today's reward of the calendar, once a local day.
class DailyRewardTransaction : public TransactionOf<DailyRewardTransaction> {
public:
    // Numbering starts at 1, so the zero that a new record has in its type matches neither kind
    // until a reward is set or read.
    enum class DailyRewardType { Crystals = 1, ConsumableItem = 2 };

    void SetCrystalReward(double amount, bool withEvent);
    void SetConsumableItem(ConsumableItemType item, double amount, bool withEvent);
    /// False for what the calendar never gives.
    bool Add(const Reward& reward);

    void Fields(auto& f) { f("t", type), f("it", itemType), f("co", amount), f("lt", localTime); }
    bool CheckPreConditions(const TransactionDB& db) const override;
    void Apply(TransactionDB& db, bool reApply) override;

private:
    void SetReward(DailyRewardType type, double amount, bool withEvent);

    DailyRewardType type{};
    ConsumableItemType itemType{};
    double amount = 0;
    engine::DateTime localTime;  // the day's start
    // Not among the Fields, so a record rebuilt from storage keeps false here.
    bool withEvent = false;
};

// One draw in two halves: what it cost (drawType and the cost fields) and what it gave (the reward
// fields). Untouched, it stands for a free daily draw that gives 0 credits.
class WheelOfFortuneTransaction : public TransactionOf<WheelOfFortuneTransaction> {
public:
    enum class WheelOfFortuneDrawType { DailyFree, Item };

    WheelOfFortuneTransaction() = default;
    // Keeps only the date, so draws at 14:30 and 23:10 of one local day get the same localDay.
    WheelOfFortuneTransaction(std::string id, engine::DateTime localTime)
        : id(std::move(id)), localDay(localTime.Date()) {}
    void SetFreeDraw();
    void SetItemDraw(ConsumableItemType item, int amount);
    void SetCurrencyReward(Currency currency, double amount) {
        rewardType = GenericRewardType::Currency;
        rewardCurrency = currency;
        rewardAmount = amount;
    }
    void SetItemReward(ConsumableItemType item, int amount) {
        rewardType = GenericRewardType::Items;
        rewardItemType = item;
        // Items share the double that currencies use; a 32-bit count fits into it exactly.
        rewardAmount = amount;
    }
    /// False for what the wheel can't give.
    bool Add(const Reward& reward);

    void Fields(auto& f) {
        f("id", id), f("ld", localDay), f("dt", drawType), f("cit", costItemType), f("cia", costItemAmount);
        f("rt", rewardType), f("rc", rewardCurrency), f("rit", rewardItemType), f("ra", rewardAmount);
    }
    bool CheckPreConditions(const TransactionDB& db) const override;
    void Apply(TransactionDB& db, bool reApply) override;

private:
    std::string id;
    engine::DateTime localDay;
    WheelOfFortuneDrawType drawType = WheelOfFortuneDrawType::DailyFree;
    ConsumableItemType costItemType{};
    int32_t costItemAmount = 0;
    GenericRewardType rewardType = GenericRewardType::Currency;
    Currency rewardCurrency = Currency::Credits;
    ConsumableItemType rewardItemType{};
    double rewardAmount = 0;
};

// The times form a list because a merged record can stand for several adverts. A new one begins
// with exactly one entry, the utcNow it was made with.
class FreeCrystalsAdViewedTransaction : public MergingTransactionOf<FreeCrystalsAdViewedTransaction> {
public:
    FreeCrystalsAdViewedTransaction() = default;
    FreeCrystalsAdViewedTransaction(engine::DateTime utcNow, double crystals, bool withEvents)
        : crystals(crystals), timestamps{utcNow}, withEvents(withEvents) {}

    void Fields(auto& f) { f("dbi", dbInc), f("cr", crystals), f("tl", timestamps); }
    void Add(const FreeCrystalsAdViewedTransaction& other);
    void Apply(TransactionDB& db, bool reApply) override;

private:
    double crystals = 0;
    std::vector<engine::DateTime> timestamps;
    bool withEvents = false;
};

}  // namespace velmora::transaction
