/*
 * Stores content with its length and MD5 digest, so that a damaged or half-written file is noticed
 * on loading. The secure variants keep two such files and write them one after the other, so that
 * a save cut short spoils at most one.
 */
#include "online/HashedFileUtil.h"

#include <algorithm>
#include <utility>

#include "core/DataStream.h"
#include "engine/Digests.h"
#include "engine/Platform.h"
#include "gamedb/SafeFiles.h"

namespace velmora::HashedFileUtil {

using engine::Bytes;
using engine::ByteView;

namespace {

constexpr size_t kLengthSize = sizeof(int32_t), kDigestSize = sizeof(engine::Digest<16>);

std::string FirstCopy(const std::string& prefix) { return prefix + "_A.dat"; }
std::string SecondCopy(const std::string& prefix) { return prefix + "_B.dat"; }

}  // namespace

// The layout is 4 bytes of length, the content, then 16 bytes of digest: 100 bytes of content make
// 120. True only once the data is synced too.
bool Save(const std::string& file, ByteView content) {
    Bytes bytes;
    DataStream stream(bytes);
    stream.Write(static_cast<int32_t>(content.size()));
    stream.WriteBytes(content);
    stream.WriteBytes(engine::Md5(content));
    return engine::TheFiles().WriteFromStart(file, bytes) && engine::TheFiles().Sync(file);
}

std::optional<Bytes> Load(const std::string& file) {
    const engine::Files& files = engine::TheFiles();
    const auto start = files.ReadPart(file, 0, kLengthSize);
    if (!start || start->size() < kLengthSize) return std::nullopt;
    const int32_t length = DataStream(*start).ReadInt();
    // The sign is tested first because the sum is unsigned: a length of -1 would give 4 - 1 + 16 =
    // 19 and let a 19-byte file pass. Bytes after the digest are ignored.
    if (length < 0 || files.Size(file) < kLengthSize + length + kDigestSize) return std::nullopt;

    auto content = files.ReadPart(file, kLengthSize, length + kDigestSize);
    if (!content || content->size() < length + kDigestSize) return std::nullopt;
    const Bytes digest(content->begin() + length, content->end());
    content->resize(length);
    if (!std::ranges::equal(engine::Md5(*content), digest)) return std::nullopt;
    return content;
}

bool SaveSecure(const std::string& prefix, ByteView content) {
    std::string first = FirstCopy(prefix), second = SecondCopy(prefix);
    // After a save that was cut short in the second copy, the first one is all that holds the latest content,
    // and stays until the other one has caught up.
    if (const auto latest = Load(first); latest && latest != Load(second)) std::swap(first, second);
    // The second write starts only after the first has succeeded, so a failure leaves the other
    // copy as it was.
    return Save(first, content) && Save(second, content);
}

std::optional<Bytes> LoadSecure(const std::string& prefix) {
    if (auto content = Load(FirstCopy(prefix))) return content;
    if (auto content = Load(SecondCopy(prefix))) return content;
    // Neither copy can be used, so both are moved out of the way before the caller gets nothing.
    SetAside(prefix);
    return std::nullopt;
}

void SetAside(const std::string& prefix) {
    transaction::SetAside(engine::TheFiles(), FirstCopy(prefix));
    transaction::SetAside(engine::TheFiles(), SecondCopy(prefix));
}

}  // namespace velmora::HashedFileUtil
