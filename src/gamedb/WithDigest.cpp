#include "gamedb/WithDigest.h"

#include <algorithm>
#include <utility>

#include "core/DataStream.h"
#include "engine/Digests.h"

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
    const DigestedFile damaged, refused{.couldNotRead = true};
    const uint64_t size = files.Size(name).value_or(0);
    if (size < kLength) return damaged;
    const auto start = files.ReadPart(name, 0, kLength);
    if (!start || start->size() < kLength) return refused;
    const int32_t length = DataStream(*start).ReadInt();
    if (length < 0 || size < kLength + length + kDigest) return damaged;

    auto content = files.ReadPart(name, kLength, length + kDigest);
    if (!content || content->size() < length + kDigest) return refused;
    const auto digest = engine::Md5(ByteView(*content).first(length));
    if (!std::equal(digest.begin(), digest.end(), content->begin() + length)) return damaged;
    content->resize(length);
    return {std::move(content)};
}

}  // namespace velmora::transaction
