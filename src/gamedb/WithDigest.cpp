/*
 * Wraps content as a 32-bit length, the bytes and their MD5 digest, and unwraps it after checking
 * both. Ten bytes of content give 4 + 10 + 16 = 30.
 */
#include "gamedb/WithDigest.h"

#include <algorithm>
#include <utility>

#include "core/DataStream.h"
#include "engine/Digests.h"
#include "engine/SafeFiles.h"

namespace velmora::transaction {

using engine::Bytes;
using engine::ByteView;
using engine::Files;

Bytes WithDigest(ByteView content) {
    Bytes bytes;
    DataStream stream(bytes);
    stream.Write(static_cast<int32_t>(content.size()));
    stream.WriteBytes(content);
    stream.WriteBytes(engine::Md5(content));
    return bytes;
}

DigestedFile ReadWithDigest(const Files& files, const std::string& name) {
    constexpr size_t kLength = sizeof(int32_t), kDigest = sizeof(engine::Digest<16>);
    auto file = engine::ReadFile(files, name);
    // Tells a file that exists but can't be read from one that isn't there.
    if (!file) return {.couldNotRead = files.Exists(name)};
    const int32_t length = file->size() < kLength ? -1 : DataStream(ByteView(*file)).ReadInt();
    // The -1 for a file too short to hold a length is caught here, too. Bytes behind the digest
    // are ignored.
    if (length < 0 || file->size() < kLength + length + kDigest) return {};
    const ByteView content = ByteView(*file).subspan(kLength, length);
    if (!std::ranges::equal(engine::Md5(content), ByteView(*file).subspan(kLength + length, kDigest)))
        return {};
    // Reuses the file's buffer for the result. This ends the content view, so the digest must have
    // been compared before.
    file->erase(file->begin(), file->begin() + kLength);
    file->resize(length);
    return {std::move(file)};
}

}  // namespace velmora::transaction
