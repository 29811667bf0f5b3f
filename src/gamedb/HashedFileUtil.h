#pragma once

// Small files beside the player's database, each kept as a pair of copies ("Schedule_A.dat",
// "Schedule_B.dat"). A digest tells whether a copy is whole, and a save that is interrupted leaves the other
// copy intact.

#include <optional>
#include <string>

#include "engine/Files.h"

namespace velmora::HashedFileUtil {

/// Writes one copy.
bool Save(const std::string& file, engine::ByteView content);
/// None when the file is missing or damaged.
std::optional<engine::Bytes> Load(const std::string& file);

/// False when not both copies could be written.
bool SaveSecure(const std::string& prefix, engine::ByteView content);
/// The content of the first copy that is whole.
std::optional<engine::Bytes> LoadSecure(const std::string& prefix);

}  // namespace velmora::HashedFileUtil
