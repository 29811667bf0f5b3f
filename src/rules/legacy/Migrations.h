#pragma once

// Players of the first versions have their progress in savegames, one for each part of the game. A game that
// begins anew looks for them, on this device or brought back by a restore, and carries each over with one
// transaction. Whatever ends the program meanwhile, the next start goes on where this one was: a savegame's
// files are put aside only when its transaction is safe.
//
//     savegame::ExpectOldSavegames();   // before the first record of a new game
//     savegame::MigrateOldSavegames();  // behind it, at each start

#include <optional>
#include <string>

#include "engine/Json.h"

namespace velmora::savegame {

/// Remembers, also on disk, that this new game takes over the savegames that lie here. A game that was played
/// already never does. False when the disk refuses.
bool ExpectOldSavegames();
/// False while the disk refuses: nobody may play before, or the old values would come over what is new. A
/// file that it doesn't give at the next start either is put aside.
bool MigrateOldSavegames();

/// Whether this game understands what the savegame of that part holds; none when nothing takes it over.
std::optional<bool> CanMigrate(const std::string& id, const engine::Json& savegame);

}  // namespace velmora::savegame
