#pragma once

// Small files of the online services, each kept as a pair of copies ("Schedule_A.dat", "Schedule_B.dat").
// A digest tells whether a copy is whole, and a change that is cut short leaves the other one.

#include <optional>
#include <string>

#include "engine/Files.h"

namespace velmora::HashedFileUtil {

/// One copy. Returns once it is safe from a power cut.
bool Save(const std::string& file, engine::ByteView content);
/// None when the file is missing or damaged.
std::optional<engine::Bytes> Load(const std::string& file);

/// False when not both copies could be written. Then the old content is there, or already the new one.
bool SaveSecure(const std::string& prefix, engine::ByteView content);
/// The content of the first copy that is whole. When neither is, they are set aside, so that the next save
/// doesn't write over them.
std::optional<engine::Bytes> LoadSecure(const std::string& prefix);
/// Gives both copies other names, for content that is whole but makes no sense to its reader.
void SetAside(const std::string& prefix);

}  // namespace velmora::HashedFileUtil
