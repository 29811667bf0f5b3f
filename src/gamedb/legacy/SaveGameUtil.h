#pragma once

// The files of savegames from before there was a database: a pair for each part of the game, "SHIP-A.dat" and
// "SHIP-B.dat". Once such a savegame has been carried over, its files end with ".old".

#include <string>
#include <vector>

#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Time.h"

namespace velmora::savegame::SaveGameUtil {

/// Whether there is such a savegame that hasn't been carried over yet.
bool ExistsFile(const std::string& id);
/// Those of its files that exist but can't be read now. They may be intact.
std::vector<std::string> UnreadableFiles(const std::string& id);
/// The content of the newer file of the pair, as ReadObjectGraph returns it; null when neither can be read.
/// The files are never changed.
engine::Json LoadDataFromFile(const std::string& id);
/// Writes a savegame that came from the backend to both files. Returns once it is safe from a power cut.
bool StoreRawData(const std::string& id, engine::ByteView data);
/// Renames the files to ".old", once the savegame has been carried over. False when that fails.
bool MarkFileDeleted(const std::string& id);
/// Deletes the files instead, for savegames that hold a password.
bool DeleteFile(const std::string& id);

/// When a savegame was written, if it says.
engine::DateTime TimestampOf(const engine::Json& savegame);

}  // namespace velmora::savegame::SaveGameUtil
