#pragma once

// Files that can tell whether they are whole.

#include <optional>
#include <string>

#include "engine/Files.h"

namespace velmora::transaction {

/// What a file holds that can tell whether it is whole: the content's length (32 bits), the content and its
/// MD5 digest.
engine::Bytes WithDigest(engine::ByteView content);
/// What such a file gives. It is damaged only when it was read and isn't whole: what the disk refuses to give
/// now may be good.
struct DigestedFile {
    std::optional<engine::Bytes> content;
    bool couldNotRead = false;
};
/// What follows the digest is left over from longer content.
DigestedFile ReadWithDigest(const engine::Files& files, const std::string& name);

}  // namespace velmora::transaction
