#pragma once

// Ways to change the player's files that hold whenever the program or the power ends.

#include <optional>
#include <string>

#include "engine/Files.h"

namespace velmora::transaction {

/// Afterwards there is the new file, or still the old one; never half of it. The change of names itself is
/// safe from a power cut once any file of the folder is synced. Nothing is never put in the place of
/// something.
bool ReplaceFile(engine::Files& files, const std::string& name, engine::ByteView bytes);
/// Deletes a file for good: should a power cut bring its name back, it is empty.
bool EraseFile(engine::Files& files, const std::string& name);

/// What a file holds that can tell whether it is whole: the content's length (32 bits), the content and its
/// MD5 digest.
engine::Bytes WithDigest(engine::ByteView content);
/// The content of such a file; none when it is missing or damaged. What follows the digest is left over from
/// longer content.
std::optional<engine::Bytes> ReadWithDigest(const engine::Files& files, const std::string& name);

/// Files that can't be read are never overwritten: they get another name, "LIVEa.db.damaged-1", so that
/// somebody who knows more can still look at them. True when the file wasn't there in the first place.
bool SetAside(engine::Files& files, const std::string& name);
/// The same for some bytes of that file.
bool SetAside(engine::Files& files, const std::string& name, engine::ByteView bytes);

}  // namespace velmora::transaction
