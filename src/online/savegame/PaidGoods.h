#pragma once

// What was paid for belongs to the player, not to one of their games. The store has been told that it arrived
// and won't bring it again; so when another game takes this one's place, the purchases that it doesn't know
// are kept, and booked in it:
//
//     savegame::KeepPaidGoods(next, isSameAccount);  // before the other game is here
//     savegame::BookKeptGoods();                     // in that game, at each start

namespace velmora::transaction::db {
class Statistics;
}

namespace velmora::savegame {

/// Of the other game its statistics, and whether it has the same account. Goods that the backend has in the
/// game of another account stay there. False when the disk refuses: then no game may go.
bool KeepPaidGoods(const transaction::db::Statistics& next, bool isSameAccount);
/// Each purchase once, whenever the program ends.
void BookKeptGoods();

}  // namespace velmora::savegame
