#pragma once

// The files of savegames from before there was a database: a pair for each part of the game, "SHIP-A.dat" and
// "SHIP-B.dat". Once such a savegame has been carried over, its files end with ".old".

#include <string>
#include <vector>

#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Time.h"

namespace velmora::savegame::SaveGameUtil {

/// Whether the player has one that wasn't carried over yet.
bool ExistsFile(const std::string& id);
/// Of its files, those that the disk refuses to give now. They may be good.
std::vector<std::string> RefusedFiles(const std::string& id);
/// What the newer file of the pair holds, as ReadObjectGraph gives it; null when neither can be read. Those
/// stay as they are.
engine::Json LoadDataFromFile(const std::string& id);
/// Keeps a savegame that came from elsewhere, in both files. Returns once it is safe from a power cut.
bool StoreRawData(const std::string& id, engine::ByteView data);
/// Carried over: puts the files aside. False when the disk refuses.
bool MarkFileDeleted(const std::string& id);
/// Those that hold a password are deleted instead.
bool DeleteFile(const std::string& id);

/// When a savegame was written, if it says.
engine::DateTime TimestampOf(const engine::Json& savegame);

}  // namespace velmora::savegame::SaveGameUtil
