#pragma once

// Ways to change the player's files that hold whenever the program or the power ends.

#include <string>

#include "engine/Files.h"

namespace engine {

/// None when the file is missing, or can't be read. A disk that only stumbles is asked again: what it refuses
/// once would else be begun anew, and written over.
std::optional<Bytes> ReadFile(const Files& files, const std::string& name);

/// Afterwards there is the new file, or still the old one; never half of it. The change of names itself is
/// safe from a power cut once any file of the folder is synced. Nothing is never put in the place of
/// something.
bool ReplaceFile(Files& files, const std::string& name, ByteView bytes);
/// Deletes a file for good: should a power cut bring its name back, it is empty.
bool EraseFile(Files& files, const std::string& name);

/// Files that can't be read are never overwritten: they get another name, "LIVEa.db.damaged-1", so that
/// somebody who knows more can still look at them. True when the file wasn't there in the first place.
bool SetAside(Files& files, const std::string& name);
/// The same for some bytes of that file.
bool SetAside(Files& files, const std::string& name, ByteView bytes);

}  // namespace engine
