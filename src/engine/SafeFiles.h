#pragma once

// Changes to the player's files that leave them whole, even if the program or the power ends half-way.

#include <string>

#include "engine/Files.h"

namespace engine {

// Failed reads are repeated: after a passing disk error, the caller would otherwise create the file anew and
// overwrite its data.

/// None when the file is missing, or can't be read.
std::optional<Bytes> ReadFile(const Files& files, const std::string& name);
std::optional<Bytes> ReadPart(const Files& files, const std::string& name, uint64_t from, uint64_t count);
/// 0 when the file is missing; none when the disk can't tell.
std::optional<uint64_t> SizeOf(const Files& files, const std::string& name);

/// Replaces a file atomically: afterwards there is the new file, or still the old one; never half of it. The
/// rename is safe from a power cut once any file of the folder is synced. Refuses to write an empty file.
bool ReplaceFile(Files& files, const std::string& name, ByteView bytes);
/// The temporary name under which a file's new content is written and synced, before it replaces the file.
std::string TemporaryName(const std::string& name);
/// Deletes the temporary files that a crash left behind. Only for the program's start, while none is in use.
void DeleteUnfinished(Files& files);
/// Deletes a file for good: should a power cut bring its name back, it is empty.
bool EraseFile(Files& files, const std::string& name);

/// Files that can't be read are never overwritten: they are renamed, to "LIVEa.db.damaged-1", so that their
/// data can still be recovered. True also when there is no such file.
bool SetAside(Files& files, const std::string& name);
/// The same for some bytes of that file.
bool SetAside(Files& files, const std::string& name, ByteView bytes);

}  // namespace engine
