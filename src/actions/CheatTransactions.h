/*
 * Keeps the data format of seven kinds of records while taking away their effect. Each class
 * passes itself to TransactionOf or MergingTransactionOf, which can thus use its Fields, and Cheat
 * sits between them to override the check and the change. The short names in Fields belong to the
 * stored format, so renaming one would make existing records unreadable. All constructor
 * parameters have defaults, so an object can be created empty before its fields are read.
 */
#pragma once

// Changes that developers once could make. These transactions can still be read and sent to the backend, but
// are always refused, and a stored one changes nothing.

#include <string>

#include "actions/Booking.h"
#include "core/ShipTypes.h"
#include "gamedb/TransactionFields.h"

namespace velmora::transaction {

/// Turns a transaction into one that is always refused and changes nothing. So there is nothing to notify
/// about, and the constructors ignore withEvents.
template <class Transaction>
class Cheat : public Transaction {
public:
    bool CheckPreConditions(const TransactionDB&) const override { return false; }
    // Refusing isn't enough for a record that is already in the log, so applying one has to do
    // nothing as well.
    void Apply(TransactionDB&, bool) override {}
};

class CHEAT_FinishSectorTransaction : public Cheat<TransactionOf<CHEAT_FinishSectorTransaction>> {
public:
    explicit CHEAT_FinishSectorTransaction(int killedEnemies = 0, double credits = 0,
                                           bool /*withEvents*/ = false)
        : killedEnemies(killedEnemies), credits(credits) {}
    void Fields(auto& f) { f("en", killedEnemies), f("cr", credits); }

private:
    int32_t killedEnemies;
    double credits;
};

class CHEAT_SetCrystalsTransaction : public Cheat<TransactionOf<CHEAT_SetCrystalsTransaction>> {
public:
    explicit CHEAT_SetCrystalsTransaction(int amount = 0, bool /*withEvent*/ = false) : amount(amount) {}
    // The amount is a whole number here, whereas credits and dark matter store a double under the
    // same name.
    void Fields(auto& f) { f("co", amount); }

private:
    int32_t amount;
};

class CHEAT_SetCreditsTransaction : public Cheat<TransactionOf<CHEAT_SetCreditsTransaction>> {
public:
    explicit CHEAT_SetCreditsTransaction(double amount = 0, bool /*withEvent*/ = false) : amount(amount) {}
    void Fields(auto& f) { f("co", amount); }

private:
    double amount;
};

class CHEAT_SetDarkMatterTransaction : public Cheat<TransactionOf<CHEAT_SetDarkMatterTransaction>> {
public:
    explicit CHEAT_SetDarkMatterTransaction(double amount = 0, bool /*withEvent*/ = false) : amount(amount) {}
    void Fields(auto& f) { f("co", amount); }

private:
    double amount;
};

class CHEAT_SetItemsTransaction : public Cheat<MergingTransactionOf<CHEAT_SetItemsTransaction>> {
public:
    explicit CHEAT_SetItemsTransaction(bool /*withEvent*/ = false) {}
    void SetItem(ConsumableItemType item, int amount) { items[item] = amount; }

    void Fields(auto& f) { f("it", Pairs(items, "it", "co")), f("dbi", dbInc); }
    // The amounts are new totals and not differences, so they replace each other: 5 merged with a
    // later 3 gives 3, not 8. Hence the other record must be the later one.
    void Add(const CHEAT_SetItemsTransaction& other) { ReplaceEntries(items, other.items); }

private:
    ItemCounts items;
};

class CHEAT_SetShipConfigTransaction : public Cheat<MergingTransactionOf<CHEAT_SetShipConfigTransaction>> {
public:
    explicit CHEAT_SetShipConfigTransaction(bool /*withEvents*/ = false) {}
    void SetLevel(ShipPropertyType type, int level) { upgrades[type] = level; }
    void SetFragments(const std::string& id, int count) { fragments[id] = count; }

    void Fields(auto& f) { f("up", upgrades), f("fr", fragments), f("dbi", dbInc); }
    // Levels and fragments are merged separately, and entries that the other record lacks stay as
    // they are. If this one sets a level to 2 and a part to 10, and the other only sets that level
    // to 4, the result is 4 and 10.
    void Add(const CHEAT_SetShipConfigTransaction& other) {
        ReplaceEntries(upgrades, other.upgrades);
        ReplaceEntries(fragments, other.fragments);
    }

private:
    OrderedMap<ShipPropertyType, int32_t> upgrades;
    FragmentCounts fragments;
};

class CHEAT_ResetEventProgressTransaction : public Cheat<TransactionOf<CHEAT_ResetEventProgressTransaction>> {
public:
    // The time comes from the caller and is stored with the record, so reading it later gives the
    // same time.
    explicit CHEAT_ResetEventProgressTransaction(std::string eventId = {}, engine::DateTime time = {})
        : eventId(std::move(eventId)), resetAt(time) {}
    void Fields(auto& f) { f("id", eventId), f("time", resetAt); }

private:
    std::string eventId;
    engine::DateTime resetAt;
};

}  // namespace velmora::transaction
