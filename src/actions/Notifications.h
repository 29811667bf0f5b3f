#pragma once

// What the rest of the game hears once a transaction has changed the player's state. Each event stands for
// one operation of a manager, which connects itself when it starts:
//
//     Notify().CreditsIncreased.Add<&WalletManager::NotifyCreditsIncreased>(this);
//
// One rule holds for every transaction. Its Apply changes the database first, and then leaves what it has to
// tell with the database:
//
//     if (withEvents) db.AfterApply([] { Notify().InventoryChanged(); });
//
// Listeners hear it when the change is complete, so they may read the new state and book the next
// transaction. They hear it once: when the player does something, never when a stored record is replayed.
// A screen that shows the change itself books it with kTellLater, and raises the manager's event when the
// crystals have flown to their counter. All others book with kTellNow.
//
// Two events aren't news. They say that a value which is kept elsewhere has to be read again, and a replay
// can make it wrong as well: these two go through AfterEveryApply.

#include <string>

#include "core/ShipTypes.h"
#include "engine/Callback.h"

namespace velmora {

struct Notifications {
    // The wallet
    engine::Event<double> CreditsIncreased, CrystalsIncreased, DarkMatterIncreased;
    engine::Event<> CreditsDecreased, CrystalsDecreased, DarkMatterDecreased;
    engine::Event<> InventoryChanged;

    // The ship and its boosts
    engine::Event<> DpsDirty;  // after replays, too
    engine::Event<ShipPropertyType> ShipPropertyUpgraded;
    engine::Event<> BoostsUpdated;
    engine::Event<> TechtreeUpdated;

    // The fight
    engine::Event<> SectorProgressChanged;
    engine::Event<> BountyRushChanged;             // after replays, too
    engine::Event<> TechUsed;                      // once for each record, however many uses it holds
    engine::Event<int, std::string> TechAssigned;  // slot and ability; "<empty>" for a slot that was cleared

    // The store: the price, and the currency's ISO code
    engine::Event<float, std::string> PurchaseBooked;
};

inline Notifications& Notify() {
    static Notifications notifications;
    return notifications;
}

}  // namespace velmora
