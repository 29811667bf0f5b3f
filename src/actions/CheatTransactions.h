#pragma once

// Changes that developers once could make. They read and travel like any record, but are always refused, and
// a stored one changes nothing.

#include <string>

#include "actions/Booking.h"
#include "core/ShipTypes.h"
#include "gamedb/TransactionFields.h"

namespace velmora::transaction {

/// Makes a transaction of any kind one that never happens.
template <class Transaction>
class Cheat : public Transaction {
public:
    bool CheckPreConditions(const TransactionDB&) const override { return false; }
    void Apply(TransactionDB&, bool) override {}
};

class CHEAT_FinishSectorTransaction : public Cheat<TransactionOf<CHEAT_FinishSectorTransaction>> {
public:
    void Fields(auto& f) { f("en", killedEnemies), f("cr", credits); }

private:
    int32_t killedEnemies = 0;
    double credits = 0;
};

class CHEAT_SetCrystalsTransaction : public Cheat<TransactionOf<CHEAT_SetCrystalsTransaction>> {
public:
    void Fields(auto& f) { f("co", amount); }

private:
    int32_t amount = 0;
};

class CHEAT_SetCreditsTransaction : public Cheat<TransactionOf<CHEAT_SetCreditsTransaction>> {
public:
    void Fields(auto& f) { f("co", amount); }

private:
    double amount = 0;
};

class CHEAT_SetDarkMatterTransaction : public Cheat<TransactionOf<CHEAT_SetDarkMatterTransaction>> {
public:
    void Fields(auto& f) { f("co", amount); }

private:
    double amount = 0;
};

class CHEAT_SetItemsTransaction : public Cheat<MergingTransactionOf<CHEAT_SetItemsTransaction>> {
public:
    void Fields(auto& f) { f("it", Pairs(items, "it", "co")), f("dbi", dbInc); }
    void Add(const CHEAT_SetItemsTransaction& other) { ReplaceEntries(items, other.items); }

private:
    ItemCounts items;
};

class CHEAT_SetShipConfigTransaction : public Cheat<MergingTransactionOf<CHEAT_SetShipConfigTransaction>> {
public:
    void Fields(auto& f) { f("up", upgrades), f("fr", fragments), f("dbi", dbInc); }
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
    void Fields(auto& f) { f("id", eventId), f("time", resetAt); }

private:
    std::string eventId;
    engine::DateTime resetAt;
};

}  // namespace velmora::transaction
