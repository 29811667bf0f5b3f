#pragma once

// Files with a digest, which tells whether they are whole.

#include <optional>
#include <string>

#include "engine/Files.h"

namespace velmora::transaction {

/// The bytes of such a file: the content's length (32 bits), the content and its MD5 digest.
engine::Bytes WithDigest(engine::ByteView content);
/// The content of such a file; none when the file is missing, damaged or can't be read. In the last case
/// couldNotRead is set, since the file may be intact.
struct DigestedFile {
    std::optional<engine::Bytes> content;
    bool couldNotRead = false;
};
/// Bytes behind the digest are ignored: they are left over from longer content.
DigestedFile ReadWithDigest(const engine::Files& files, const std::string& name);

}  // namespace velmora::transaction
