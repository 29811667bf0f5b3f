#pragma once

// What was paid for belongs to the player, not to one of their games. The store has been told that it arrived
// and won't bring it again; so when another game takes this one's place, the purchases that it doesn't know
// are kept, and booked in it:
//
//     savegame::KeepReceipt(purchase);            // with each purchase
//     savegame::KeepPaidGoods(next, isLastCopy);  // before the other game is here
//     savegame::BookKeptGoods();                  // in that game, at each start

namespace velmora::transaction {
class PremiumPurchaseTransaction_v5;
namespace db {
class Statistics;
}
}  // namespace velmora::transaction

namespace velmora::savegame {

/// What that purchase has brought. A game remembers only its offer, which may bring less one day, or be gone.
void KeepReceipt(const transaction::PremiumPurchaseTransaction_v5& purchase);
/// Of the other game its statistics. Where the player can come back to a copy of this one, in another account
/// at the backend, the goods that it has stay there. False when the disk refuses: then no game may go.
bool KeepPaidGoods(const transaction::db::Statistics& next, bool isLastCopy);
/// Each purchase once, whenever the program ends. On a full disk they come as soon as there is room.
void BookKeptGoods();

}  // namespace velmora::savegame
