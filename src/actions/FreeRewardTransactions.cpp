/*
 * Books rewards from flying chests, the daily reward, the wheel of fortune and watched adverts.
 * Where a record has an Add for rewards, it sorts them by type and returns false for a kind that
 * the record can't hold. Apply then updates the statistics and pays. The daily reward relies on
 * those statistics in turn: its check reads the day that the last Apply stored. Currencies other
 * than plain crystal gifts are paid through BalanceOf, and a null balance means that nothing is
 * added.
 */
#include "actions/FreeRewardTransactions.h"

#include "actions/Booking.h"
#include "actions/Notifications.h"
#include "engine/Log.h"
#include "engine/Numbers.h"
#include "engine/Platform.h"
#include "gamedb/TransactionDB.h"
#include "gamedb/TransactionV1Manager.h"

namespace velmora::transaction {

using engine::DateTime;
using engine::ToInteger;

namespace {
const RegisterTransaction<OpenChestTransaction> kOpenChest{TransactionV1Type::OpenChest};
const RegisterTransaction<OpenChestTransaction_v2> kOpenChest2{TransactionV1Type::OpenChest_v2};
const RegisterTransaction<SetCurrentChestTransaction> kSetCurrentChest{TransactionV1Type::SetCurrentChest};
const RegisterTransaction<DailyRewardTransaction> kDailyReward{TransactionV1Type::DailyReward};
const RegisterTransaction<WheelOfFortuneTransaction> kWheelOfFortune{TransactionV1Type::WheelOfFortune};
const RegisterTransaction<FreeCrystalsAdViewedTransaction> kFreeCrystals{
    TransactionV1Type::FreeCrystalsAdViewed};
}  // namespace

// Counts the chest whatever is in it, but pays only items and currency. Energy passes through
// unpaid and is added by OpenChestTransaction_v2::Apply after this call.
void FlyingChest::Open(TransactionDB& db, DateTime time) const {
    if (adWatched) ++db.Statistics.ads.chest;
    ++db.Statistics.chests.OpenedChests;
    db.Statistics.chests.MarkChestTaken(time);
    if (rewardType == kItem) CollectItem(db, itemType, amount);
    if (rewardType != kCurrency) return;
    if (double* balance = BalanceOf(db, currency)) *balance += amount;
    // Credits are also added to their sector statistic; other currencies have no such step here.
    if (currency == Currency::Credits) db.Statistics.currencies.Credits.AddSectorValue(amount);
}

// Energy also needs a time. It is taken from the clock here, when the record is filled, and Apply
// uses that moment even if it runs later.
bool OpenChestTransaction_v2::Add(const Reward& reward) {
    if (const auto* currency = reward.If<Currency>())
        SetCurrencyReward(*currency, reward.Amount);
    else if (const auto* item = reward.If<ConsumableItemType>())
        SetItemReward(*item, reward.Amount);
    else if (const auto* energy = reward.If<EnergyTypes>())
        SetEnergyReward(*energy, reward.Amount, engine::TheClock().UtcNow());
    else
        return false;
    return true;
}

void OpenChestTransaction_v2::Apply(TransactionDB& db, bool) {
    Open(db, DateTime(timestamp));
    if (rewardType == kEnergy)
        db.Inventory.energy.AddEnergy(energyType, static_cast<float>(amount), energyTime);
}

void SetCurrentChestTransaction::Apply(TransactionDB& db, bool) { db.Statistics.chests.CurrentChestId = id; }

// Keeps only the date, in the player's local time, because the check compares whole days. Both
// public setters go through here, so neither can forget the day.
void DailyRewardTransaction::SetReward(DailyRewardType type, double amount, bool withEvent) {
    this->type = type;
    this->amount = amount;
    this->withEvent = withEvent;
    localTime = engine::TheClock().LocalNow().Date();
}

void DailyRewardTransaction::SetCrystalReward(double amount, bool withEvent) {
    SetReward(DailyRewardType::Crystals, amount, withEvent);
}

void DailyRewardTransaction::SetConsumableItem(ConsumableItemType item, double amount, bool withEvent) {
    SetReward(DailyRewardType::ConsumableItem, amount, withEvent);
    itemType = item;
}

// Crystals are the only currency accepted. Any other one leaves item null as well and ends in the
// refusal.
bool DailyRewardTransaction::Add(const Reward& reward) {
    const auto* currency = reward.If<Currency>();
    const auto* item = reward.If<ConsumableItemType>();
    if (currency && *currency == Currency::Crystals)
        SetCrystalReward(reward.Amount, kTellLater);
    else if (item)
        SetConsumableItem(*item, reward.Amount, kTellLater);
    else
        return false;
    return true;
}

// The day must be strictly later than the last one. After a claim on the 10th, another on the 10th
// is refused, as is one dated the 9th, and the 11th passes.
bool DailyRewardTransaction::CheckPreConditions(const TransactionDB& db) const {
    return localTime > db.Statistics.dailyRaffle.LastDay;
}

void DailyRewardTransaction::Apply(TransactionDB& db, bool) {
    db::Statistics::DailyRaffleStats& raffle = db.Statistics.dailyRaffle;
    raffle.LastDay = localTime;
    // The first day stands for the whole month and includes the year, so January compares as later
    // than the December before it.
    const DateTime month = DateTime::FromDate(localTime.Year(), localTime.Month(), 1);
    // RewardsTaken counts within one month. With 12 taken, a claim in the same month makes 13,
    // while the first claim of a later month resets the count to 0 and then makes 1. The reset
    // must therefore come before the increment.
    if (month > raffle.CurrentMonth) {
        raffle.CurrentMonth = month;
        raffle.RewardsTaken = 0;
    }
    ++raffle.RewardsTaken;
    if (type == DailyRewardType::ConsumableItem) {
        CollectItem(db, itemType, amount);
        if (withEvent) db.AfterApply([] { Notify().InventoryChanged(); });
    } else if (type == DailyRewardType::Crystals) {
        GiveCrystals(db, amount, withEvent);
    }
}

void WheelOfFortuneTransaction::SetFreeDraw() {
    engine::LogInfo("Set free");
    drawType = WheelOfFortuneDrawType::DailyFree;
}

void WheelOfFortuneTransaction::SetItemDraw(ConsumableItemType item, int amount) {
    engine::LogInfo("Set item");
    drawType = WheelOfFortuneDrawType::Item;
    costItemType = item;
    costItemAmount = amount;
}

// Items are stored under their own reward type with a whole amount; currencies keep the fraction.
bool WheelOfFortuneTransaction::Add(const Reward& reward) {
    if (const auto* currency = reward.If<Currency>())
        SetCurrencyReward(*currency, reward.Amount);
    else if (const auto* item = reward.If<ConsumableItemType>())
        SetItemReward(*item, ToInteger<int>(reward.Amount));
    else
        return false;
    return true;
}

// A draw paid with items needs the full price in stock. A draw type other than these two is
// refused.
bool WheelOfFortuneTransaction::CheckPreConditions(const TransactionDB& db) const {
    if (drawType == WheelOfFortuneDrawType::DailyFree) return true;
    return drawType == WheelOfFortuneDrawType::Item &&
           db.Inventory.Consumables.GetItemCount(costItemType) >= costItemAmount;
}

void WheelOfFortuneTransaction::Apply(TransactionDB& db, bool) {
    db::ConsumableInventory& items = db.Inventory.Consumables;
    // A reference, so the changes below go straight into the statistics of this wheel.
    db::Statistics::WheelOfFortune::Entry& wheel = db.Statistics.wheelOfFortune.Get(id);
    // A draw paid with items leaves the day of the last free draw as it was.
    if (drawType == WheelOfFortuneDrawType::DailyFree) wheel.lastUsed = localDay;
    ++wheel.draws;
    // The price goes before the prize is added. If both are the same item, a stock of 1, a price
    // of 1 and a prize of 3 leave 3.
    if (drawType == WheelOfFortuneDrawType::Item) items.ReduceItemCount(costItemType, costItemAmount);
    if (rewardType == GenericRewardType::Items)
        items.AddItemToInventory(rewardItemType, ToInteger<int32_t>(rewardAmount));
    if (rewardType != GenericRewardType::Currency) return;
    if (double* balance = BalanceOf(db, rewardCurrency)) *balance += rewardAmount;
}

// Joins two records into one: the crystals are summed, but each view keeps its own time. Two views
// of 5 crystals each become one payment of 10 and two entries in the advert statistics.
void FreeCrystalsAdViewedTransaction::Add(const FreeCrystalsAdViewedTransaction& other) {
    crystals += other.crystals;
    timestamps.insert(timestamps.end(), other.timestamps.begin(), other.timestamps.end());
}

void FreeCrystalsAdViewedTransaction::Apply(TransactionDB& db, bool) {
    for (const DateTime time : timestamps) db.Statistics.ads.AddFreeCrystalView(time);
    GiveCrystals(db, crystals, withEvents);
}

}  // namespace velmora::transaction
