/*
 * Changes the items, ship fragments and money in the database that a transaction passes in. The
 * functions that give only change what the player owns, while those that collect also add to the
 * statistics. Nothing here undoes a step, so a transaction has to check first, with HasItems or a
 * balance, and then book.
 */
#include "actions/Booking.h"

#include <utility>

#include "actions/Notifications.h"
#include "engine/Numbers.h"
#include "gamedb/TransactionDB.h"

namespace velmora::transaction {

using engine::ToInteger;

// True for an empty list, and false at the first item that falls short.
bool HasItems(const TransactionDB& db, const ItemCounts& items) {
    for (const auto& [item, amount] : items)
        if (db.Inventory.Consumables.GetItemCount(item) < amount) return false;
    return true;
}

// Each item is reduced on its own, so one that falls short doesn't keep the others from being
// taken.
void TakeItems(TransactionDB& db, const ItemCounts& items) {
    for (const auto& [item, amount] : items) db.Inventory.Consumables.ReduceItemCount(item, amount);
}

void GiveItems(TransactionDB& db, const ItemCounts& items) {
    for (const auto& [item, amount] : items) db.Inventory.Consumables.AddItemToInventory(item, amount);
}

void CollectItem(TransactionDB& db, ConsumableItemType item, double amount) {
    db.Inventory.Consumables.AddItemToInventory(item, ToInteger<int32_t>(amount));
    if (item == ConsumableItemType::Scrap) db.Statistics.ship.Scrap += ToInteger<uint64_t>(amount);
}

void GiveFragments(TransactionDB& db, const FragmentCounts& fragments) {
    for (const auto& [part, amount] : fragments) db.ShipData.fragments.Add(part, amount);
}

void CollectFragments(TransactionDB& db, const FragmentCounts& fragments) {
    GiveFragments(db, fragments);
    for (const auto& [part, amount] : fragments) db.Statistics.ship.Fragments += ToInteger<uint64_t>(amount);
}

void GiveCrystals(TransactionDB& db, double crystals, bool withEvents) {
    db.Inventory.Currencies.Crystals += crystals;
    // The amount is captured by value, since the notification can run after this function has
    // returned.
    if (withEvents) db.AfterApply([crystals] { Notify().CrystalsIncreased(crystals); });
}

const double* BalanceOf(const TransactionDB& db, Currency currency) {
    const db::Currencies& balances = db.Inventory.Currencies;
    switch (currency) {
        case Currency::Credits:
            return &balances.Credits;
        case Currency::Crystals:
            return &balances.Crystals;
        case Currency::DarkMatter:
            return &balances.DarkMatter;
    }
    return nullptr;
}

double* BalanceOf(TransactionDB& db, Currency currency) {
    // as_const picks the other overload; without it this function would call itself forever.
    // Casting const away is allowed, as db came in as changeable.
    return const_cast<double*>(BalanceOf(std::as_const(db), currency));
}

}  // namespace velmora::transaction
