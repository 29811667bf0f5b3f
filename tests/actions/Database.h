/*
 * Provides a filled database, a way to apply transactions to it and a recorder for the
 * notifications they send. A test takes a RichPlayer, passes transactions to Book one after the
 * other, and compares the result with the starting values set here. A Listener created before
 * booking collects the notifications as one line of text, which Heard returns and clears.
 */
#pragma once

// The database of a player who has some of everything, for tests that apply transactions to it.

#include <gtest/gtest.h>

#include <sstream>
#include <string>
#include <utility>

#include "actions/Notifications.h"
#include "core/config/items/EnergyConfig.h"
#include "gamedb/TransactionDB.h"
#include "gamedb/TransactionV1.h"
#include "model/Bytes.h"
#include "support/TestPlatform.h"

namespace velmora::transaction {

// Tests calculate with these values, so a change here changes what they expect: 20 of an item and
// a win of 10 make 30.
inline TransactionDB RichPlayer() {
    // Energy comes back: one unit in ten minutes, up to five.
    db::InventoryEnergy::FindConfig = [](EnergyTypes) -> const EnergyConfig* {
        // Static because callers get a pointer to it. The function set above is static as well and
        // stays in place for later databases.
        static EnergyConfig config;
        config.IsRegenerating = true;
        config.RegenerationTime = 600;
        config.Maximum = 5;
        return &config;
    };
    TransactionDB db("TEST");
    db.SetLatestTransaction(7);
    db.Inventory.Currencies = {
        .Credits = 5000, .DarkMatter = 400, .CollectedDarkMatter = 100, .Crystals = 300};
    for (int item = 0; item < 50; ++item) db.Inventory.Consumables.SetItemCount(ConsumableItemType(item), 20);
    for (const auto boost : {TemporaryBoostType::Credits_x2, TemporaryBoostType::HyperDrive})
        db.ShipData.boosts.AddTemporaryBoost(boost, 60);
    db.ShipData.boosts.BountyRushCount = 3;
    db.ShipData.fragments.Set("wing", 4);
    db.Statistics.progress.SetSector(12);
    db.Statistics.progress.Dimension = 2;
    db.Statistics.progress.KilledEnemiesInSector = 5;
    db.Statistics.progress.LastIdleReward = Day(20000);
    db.Statistics.progress.LastSessionStart = Day(19999);
    db.Statistics.currencies.Credits = {.Sector = 10, .Dimension = 100, .Accumulated = 1000};
    return db;
}

/// Applies the transaction as the next one, without checking its preconditions.
inline void Book(TransactionDB& db, TransactionV1& transaction, bool isReplay = false) {
    // Takes the version from the database each time, so one transaction object can be booked
    // repeatedly.
    transaction.SetDBVersion(db.LatestTransaction());
    // A failed assertion leaves Book, but the calling test goes on.
    ASSERT_TRUE(db.applyTransaction(transaction, isReplay));
}
// For temporaries. The parameter has a name and so counts as an lvalue, which selects the overload
// above instead of calling this one again.
inline void Book(TransactionDB& db, TransactionV1&& transaction) { Book(db, transaction); }

/// Records the notifications that transactions send to the rest of the game.
class Listener : public engine::Living {
public:
    // Each event gets a short name, with + and - for currencies that rise and fall.
    Listener() {
        Notifications& events = Notify();
        Hear(events.CreditsIncreased, "credits+");
        Hear(events.CrystalsIncreased, "crystals+");
        Hear(events.DarkMatterIncreased, "dark matter+");
        Hear(events.CreditsDecreased, "credits-");
        Hear(events.CrystalsDecreased, "crystals-");
        Hear(events.DarkMatterDecreased, "dark matter-");
        Hear(events.InventoryChanged, "inventory");
        Hear(events.DpsDirty, "dps");
        Hear(events.ShipPropertyUpgraded, "upgrade");
        Hear(events.BoostsUpdated, "boosts");
        Hear(events.TechtreeUpdated, "techtree");
        Hear(events.SectorProgressChanged, "sector");
        Hear(events.BountyRushChanged, "rush");
        Hear(events.TechUsed, "tech");
        Hear(events.TechAssigned, "slot");
        Hear(events.PurchaseBooked, "purchase");
    }
    /// All notifications since the last call: "credits+ 5, sector".
    std::string Heard() { return std::exchange(heard, {}); }

private:
    template <class... Args>
    void Hear(engine::Event<Args...>& event, const char* name) {
        // The callback is tied to this listener and captures the name by value, since it runs long
        // after Hear has returned.
        event += engine::Callback<Args...>::Do(this, [this, name](Args... args) {
            std::ostringstream line;
            // A comma goes before every notification but the first since the last call to Heard.
            // Arguments follow the name, each after a space; an event without arguments leaves
            // just its name.
            line << (heard.empty() ? "" : ", ") << name;
            ((line << ' ' << Readable(args)), ...);
            heard += line.str();
        });
    }
    // Preferred over the template for strings, which can't be turned into a number.
    static const std::string& Readable(const std::string& text) { return text; }
    template <class Number>
    static double Readable(Number number) {
        // Makes enums printable, too, and shows whole amounts without decimals: 5.0 becomes "5".
        return static_cast<double>(number);
    }

    std::string heard;
};

}  // namespace velmora::transaction
