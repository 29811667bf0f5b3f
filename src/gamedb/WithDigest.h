#pragma once

// Files that can tell whether they are whole.

#include <optional>
#include <string>

#include "engine/Files.h"

namespace velmora::transaction {

/// What a file holds that can tell whether it is whole: the content's length (32 bits), the content and its
/// MD5 digest.
engine::Bytes WithDigest(engine::ByteView content);
/// The content of such a file; none when it is missing or damaged. What follows the digest is left over from
/// longer content.
std::optional<engine::Bytes> ReadWithDigest(const engine::Files& files, const std::string& name);

}  // namespace velmora::transaction
