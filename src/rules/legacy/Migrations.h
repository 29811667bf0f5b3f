#pragma once

// Players of the first versions have their progress in savegames, one for each part of the game. A game that
// begins anew looks for them, on this device or brought back by a restore, and carries each over with one
// transaction. If the program ends meanwhile, the next start continues: a savegame's files are renamed or
// deleted only once its transaction is synced to the disk.
//
//     savegame::ExpectOldSavegames();   // before the first record of a new game
//     savegame::MigrateOldSavegames();  // after that record, at each start

#include <optional>
#include <string>

#include "engine/Json.h"

namespace velmora::savegame {

/// Marks on disk that this new game is to take over the savegames on this device. A game that was already
/// played never does. False when the mark can't be written.
bool ExpectOldSavegames();
/// False while a file can't be read or written. Then the game must not start, or the old values would later
/// overwrite new progress. A file that can't be read at the next start either is set aside.
bool MigrateOldSavegames();

/// Whether this game can read the savegame with that id; none for an id whose savegame is no longer used.
std::optional<bool> CanMigrate(const std::string& id, const engine::Json& savegame);

}  // namespace velmora::savegame
