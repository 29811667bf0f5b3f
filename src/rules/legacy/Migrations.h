#pragma once

// Players of the first versions have their progress in savegames, one for each part of the game. A game that
// begins anew looks for them, on this device or brought back by a restore, and carries each over with one
// transaction. Whatever ends the program meanwhile, the next start goes on where this one was: a savegame's
// files are put aside only when its transaction is safe.
//
//     savegame::ExpectOldSavegames();   // before the first record of a new game
//     savegame::MigrateOldSavegames();  // behind it, at each start

namespace velmora::savegame {

/// Remembers, also on disk, that this new game takes over the savegames that lie here. A game that was played
/// already never does. False when the disk refuses.
bool ExpectOldSavegames();
void MigrateOldSavegames();

}  // namespace velmora::savegame
