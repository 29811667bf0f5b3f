#pragma once

// Keeps purchases for real money when another saved game replaces the current one. The store considers them
// delivered and won't deliver them again. So those that the other game doesn't contain are written to a file,
// and booked in that game:
//
//     savegame::KeepReceipt(purchase);            // with each purchase
//     savegame::KeepPaidGoods(next, isLastCopy);  // before the other game is loaded
//     savegame::BookKeptGoods();                  // in that game, at each start

namespace velmora::transaction {
class PremiumPurchaseTransaction_v5;
namespace db {
class Statistics;
}
}  // namespace velmora::transaction

namespace velmora::savegame {

/// Stores what the purchase contained. The saved game holds only the offer's id, and the offer may later
/// contain less or no longer exist.
void KeepReceipt(const transaction::PremiumPurchaseTransaction_v5& purchase);
/// `next` are the other game's statistics. When isLastCopy is false, the backend keeps a copy of this game in
/// another account, and purchases that it has confirmed stay in that copy. False when the disk fails: then
/// the current game must not be replaced.
bool KeepPaidGoods(const transaction::db::Statistics& next, bool isLastCopy);
/// Books each purchase exactly once, even if the program is killed meanwhile. On a full disk it tries again
/// until there is space.
void BookKeptGoods();

}  // namespace velmora::savegame
