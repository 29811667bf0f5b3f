#pragma once

// What the rest of the game hears once a transaction has changed the player's state. Each event stands for
// one operation of a manager, which connects itself when it starts:
//
//     Notify().CreditsIncreased += Callback<double>::Of<&WalletManager::NotifyCreditsIncreased>(this);
//
// They are raised when the change is complete, so a listener may read the new state and book the next
// transaction. A replay of stored transactions is silent, except where an event says otherwise.

#include <string>

#include "core/ShipTypes.h"
#include "engine/Callback.h"

namespace velmora::transaction {

struct Notifications {
    // The wallet
    engine::Event<double> CreditsIncreased, CrystalsIncreased, DarkMatterIncreased;
    engine::Event<> CreditsDecreased, CrystalsDecreased, DarkMatterDecreased;
    engine::Event<> InventoryChanged;

    // The ship and its boosts
    engine::Event<> DpsDirty;  // on replays, too
    engine::Event<ShipPropertyType> ShipPropertyUpgraded;
    engine::Event<> BoostsUpdated;
    engine::Event<> TechtreeUpdated;

    // The fight
    engine::Event<> SectorProgressChanged;
    engine::Event<> BountyRushChanged;  // also on replays that change the number of rushes
    engine::Event<> TechUsed;
    engine::Event<int, std::string> TechAssigned;  // slot and ability

    // The store: the price, and the currency's ISO code
    engine::Event<float, std::string> PurchaseBooked;
};

inline Notifications& Notify() {
    static Notifications notifications;
    return notifications;
}

}  // namespace velmora::transaction
