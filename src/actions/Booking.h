#pragma once

// Steps that many transactions share: giving and taking items, fragments and money, and merging the
// dictionaries of two records.

#include <string>
#include <vector>

#include "core/ItemTypes.h"
#include "core/OrderedMap.h"
#include "core/Reward.h"

namespace velmora::transaction {

class TransactionDB;

using ItemCounts = OrderedMap<ConsumableItemType, int32_t>;
using FragmentCounts = OrderedMap<std::string, int32_t>;  // by ship part

bool HasItems(const TransactionDB& db, const ItemCounts& items);
/// Takes nothing of an item of which the player has too few.
void TakeItems(TransactionDB& db, const ItemCounts& items);
void GiveItems(TransactionDB& db, const ItemCounts& items);
/// An item that was found while playing: scrap also counts in the statistics.
void CollectItem(TransactionDB& db, ConsumableItemType item, double amount);

void GiveFragments(TransactionDB& db, const FragmentCounts& fragments);
/// The same, counted in the statistics.
void CollectFragments(TransactionDB& db, const FragmentCounts& fragments);

/// With events, the wallet's counter shows them at once.
void GiveCrystals(TransactionDB& db, double crystals, bool withEvents);
/// What the player has of a currency, to be added to or taken from; none for an unknown currency.
double* BalanceOf(TransactionDB& db, Currency currency);
const double* BalanceOf(const TransactionDB& db, Currency currency);

/// Adds the rewards to the transaction. Those that it can't hold are removed from the list, since they aren't
/// given and must not be shown.
template <class Transaction>
void AddTo(Transaction& transaction, Rewards& rewards) {
    std::erase_if(rewards, [&](const Reward& each) { return !transaction.Add(each); });
}

template <class Key, class Number>
void AddEntries(OrderedMap<Key, Number>& to, const OrderedMap<Key, Number>& from) {
    for (const auto& [key, number] : from) to[key] += number;
}

/// Copies all entries. A key that exists already gets the new value, but keeps its place.
template <class Key, class Value>
void ReplaceEntries(OrderedMap<Key, Value>& to, const OrderedMap<Key, Value>& from) {
    for (const auto& [key, value] : from) to[key] = value;
}

}  // namespace velmora::transaction
