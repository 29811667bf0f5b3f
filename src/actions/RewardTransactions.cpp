/*
 * Books crystal rewards and item exchanges. Rewards pay through GiveCrystals, and both converters
 * share Exchange, which swaps one item for another. The one-time reward and the converters first
 * check the database, for the tutorial key or for the stock of the source item.
 */
#include "actions/RewardTransactions.h"

#include "actions/Booking.h"
#include "actions/Notifications.h"
#include "engine/Numbers.h"
#include "gamedb/TransactionDB.h"
#include "gamedb/TransactionV1Manager.h"

namespace velmora::transaction {

namespace {
// Each constant ties a record class to its type number as it is constructed, before any of them is
// needed by name.
const RegisterTransaction<TakeAchievementTransaction> kTakeAchievement{TransactionV1Type::TakeAchievement};
const RegisterTransaction<MarkAchievementTransaction> kMarkAchievement{TransactionV1Type::MarkAchievement};
const RegisterTransaction<ObjectiveRewardTransaction> kObjectiveReward{TransactionV1Type::ObjectiveReward};
const RegisterTransaction<OneTimeRewardTransaction> kOneTimeReward{TransactionV1Type::OneTimeReward};
const RegisterTransaction<ItemConverterTransaction> kItemConverter{TransactionV1Type::ItemConverter};
const RegisterTransaction<ScrapConverterTransaction> kScrapConverter{TransactionV1Type::ScrapConverter};

// Doesn't look at the stock itself; the CheckPreConditions of the two converters does that.
void Exchange(TransactionDB& db, ConsumableItemType source, int sourceAmount, ConsumableItemType result,
              int resultAmount, bool withEvents) {
    db.Inventory.Consumables.ReduceItemCount(source, sourceAmount);
    db.Inventory.Consumables.AddItemToInventory(result, resultAmount);
    if (withEvents) db.AfterApply([] { Notify().InventoryChanged(); });
}
}  // namespace

void TakeAchievementTransaction::Apply(TransactionDB& db, bool) {
    GiveCrystals(db, crystals, withEvents);
    // Moves on by one rank for each record. The crystals come from the record and aren't derived
    // from the rank.
    db.Statistics.achievements.IncTakenRank(achievementId);
}

void MarkAchievementTransaction::Apply(TransactionDB& db, bool) {
    // Sets the rank instead of counting up, so marking the same rank twice changes nothing more.
    db.Statistics.achievements.SetSeenRank(achievementId, static_cast<int>(rank));
}

// The type plays no part in the booking.
void ObjectiveRewardTransaction::Apply(TransactionDB& db, bool) { GiveCrystals(db, crystals, withEvents); }

bool OneTimeRewardTransaction::CheckPreConditions(const TransactionDB& db) const {
    return !db.TutorialData.ExistsTutorialKey(id);
}

void OneTimeRewardTransaction::Apply(TransactionDB& db, bool) {
    // This key is what makes a second record with the same id fail the check above.
    db.TutorialData.SetTutorialKey(id, true);
    GiveCrystals(db, crystals, withEvents);
}

// The parameters alternate between type and amount, while the initializers follow the order in
// which the members are declared.
ItemConverterTransaction::ItemConverterTransaction(std::string context, ConsumableItemType sourceType,
                                                   int sourceAmount, ConsumableItemType destinationType,
                                                   int destinationAmount, bool withEvents)
    : context(std::move(context)),
      sourceType(sourceType),
      destinationType(destinationType),
      sourceAmount(sourceAmount),
      destinationAmount(destinationAmount),
      withEvents(withEvents) {}

bool ItemConverterTransaction::CheckPreConditions(const TransactionDB& db) const {
    // Having exactly the amount is enough: 10 of 10 can be exchanged.
    return db.Inventory.Consumables.GetItemCount(sourceType) >= sourceAmount;
}

void ItemConverterTransaction::Apply(TransactionDB& db, bool) {
    Exchange(db, sourceType, sourceAmount, destinationType, destinationAmount, withEvents);
}

bool ScrapConverterTransaction::CheckPreConditions(const TransactionDB& db) const {
    return db.Inventory.Consumables.GetItemCount(ConsumableItemType::Scrap) >= scrapAmount;
}

void ScrapConverterTransaction::Apply(TransactionDB& db, bool) {
    Exchange(db, ConsumableItemType::Scrap, scrapAmount, itemType, itemAmount, withEvents);
    // Counts the scrap that went in, not the items that came out: 50 scrap for 2 items adds 50.
    db.Statistics.ship.ConvertedScrap += engine::ToInteger<uint64_t>(scrapAmount);
}

}  // namespace velmora::transaction
