#pragma once

// The events that tell the rest of the game that a transaction has changed the player's state. Each event
// corresponds to one function of a manager, which the manager adds as a listener when it is created:
//
//     Notify().CreditsIncreased.Add<&WalletManager::NotifyCreditsIncreased>(this);
//
// One rule holds for every transaction. Its Apply changes the database first, and then passes its
// notifications to the database:
//
//     if (withEvents) db.AfterApply([] { Notify().InventoryChanged(); });
//
// Listeners are called when the change is complete, so they may read the new state and book the next
// transaction. They are called once, when the player does something, and never when a stored record is
// replayed. A screen that shows the change itself books it with kTellLater, and raises the manager's event
// when the crystals have flown to their counter. All others book with kTellNow.
//
// Two events, DpsDirty and BountyRushChanged, only say that a value which is cached elsewhere must be read
// again. A replay can change such a value, too, so these two go through AfterEveryApply. The exception is a
// fight lost to a boss: it ends the bounty rush, but notifies nobody when it is replayed.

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
    engine::Event<> DpsDirty;
    engine::Event<ShipPropertyType> ShipPropertyUpgraded;
    engine::Event<> BoostsUpdated;
    engine::Event<> TechtreeUpdated;

    // The fight
    engine::Event<> SectorProgressChanged;
    engine::Event<> BountyRushChanged;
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
