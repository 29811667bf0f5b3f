#pragma once

// Ways to change the player's files that hold whenever the program or the power ends.

#include <string>

#include "engine/Files.h"

namespace engine {

// A disk that only stumbles is asked again: what it refuses once would else be begun anew, and written over.

/// None when the file is missing, or can't be read.
std::optional<Bytes> ReadFile(const Files& files, const std::string& name);
std::optional<Bytes> ReadPart(const Files& files, const std::string& name, uint64_t from, uint64_t count);
/// 0 when the file is missing; none when the disk refuses to tell.
std::optional<uint64_t> SizeOf(const Files& files, const std::string& name);

/// Afterwards there is the new file, or still the old one; never half of it. The change of names itself is
/// safe from a power cut once any file of the folder is synced. Nothing is never put in the place of
/// something.
bool ReplaceFile(Files& files, const std::string& name, ByteView bytes);
/// The name under which a file is prepared that takes another one's place once it is safe.
std::string NextName(const std::string& name);
/// What a hard end left of files that were being replaced is of no use to anybody, and takes room. For a
/// start, while nobody replaces any.
void DeleteUnfinished(Files& files);
/// Deletes a file for good: should a power cut bring its name back, it is empty.
bool EraseFile(Files& files, const std::string& name);

/// Files that can't be read are never overwritten: they get another name, "LIVEa.db.damaged-1", so that
/// somebody who knows more can still look at them. True when the file wasn't there in the first place.
bool SetAside(Files& files, const std::string& name);
/// The same for some bytes of that file.
bool SetAside(Files& files, const std::string& name, ByteView bytes);

}  // namespace engine
