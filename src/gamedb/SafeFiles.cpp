/*
 * Changes files in small steps, each one synced before the next relies on it. New bytes go to a
 * side file first and take the real name last. WithDigest frames content with its length and
 * digest so that ReadWithDigest can tell whether it came back whole. SetAside keeps bytes that
 * can't be used under an unused name and logs the outcome.
 */
#include "gamedb/SafeFiles.h"

#include <algorithm>

#include "core/DataStream.h"
#include "engine/Digests.h"
#include "engine/Log.h"

namespace velmora::transaction {

using engine::Bytes;
using engine::ByteView;
using engine::Files;

namespace {

// Counts up from 1, so earlier damaged files are kept: with .damaged-1 and .damaged-2 present, the
// result ends in .damaged-3.
std::string FreeName(const Files& files, const std::string& name) {
    for (int number = 1;; ++number) {
        std::string free = name + ".damaged-" + std::to_string(number);
        if (!files.Exists(free)) return free;
    }
}

bool Report(bool done, const std::string& name, const std::string& kept) {
    if (done)
        engine::LogWarning("Could not read all of " + name + ", kept it as " + kept);
    else
        engine::LogError("Could not set " + name + " aside");
    return done;
}

}  // namespace

bool ReplaceFile(Files& files, const std::string& name, ByteView bytes) {
    if (bytes.empty()) return false;
    const std::string next = name + ".new";
    // The sync must come before the move. Otherwise the name could already point to the new file
    // while its bytes aren't on the disk yet.
    if (files.Write(next, bytes) && files.Sync(next) && files.Move(next, name)) return true;
    files.Delete(next);  // on a full disk, what little room there is belongs to the log
    return false;
}

bool EraseFile(Files& files, const std::string& name) {
    // The emptying has to reach the disk before the name goes. A missing file counts as erased.
    return !files.Exists(name) || (files.Truncate(name, 0) && files.Sync(name) && files.Delete(name));
}

Bytes WithDigest(ByteView content) {
    Bytes bytes;
    DataStream stream(bytes);
    stream.Write(static_cast<int32_t>(content.size()));
    stream.WriteBytes(content);
    stream.WriteBytes(engine::Md5(content));
    return bytes;
}

std::optional<Bytes> ReadWithDigest(const Files& files, const std::string& name) {
    constexpr size_t kLength = sizeof(int32_t), kDigest = sizeof(engine::Digest<16>);
    const auto start = files.ReadPart(name, 0, kLength);
    if (!start || start->size() < kLength) return std::nullopt;
    const int32_t length = DataStream(*start).ReadInt();
    // With 100 bytes of content the file needs 4 + 100 + 16 = 120. Checking this first keeps a
    // damaged length from requesting up to 2 GB below; a negative one would wrap around in the
    // unsigned sum.
    if (length < 0 || files.Size(name) < kLength + length + kDigest) return std::nullopt;

    auto content = files.ReadPart(name, kLength, length + kDigest);
    if (!content || content->size() < length + kDigest) return std::nullopt;
    const auto digest = engine::Md5(ByteView(*content).first(length));
    if (!std::equal(digest.begin(), digest.end(), content->begin() + length)) return std::nullopt;
    content->resize(length);
    return content;
}

bool SetAside(Files& files, const std::string& name) {
    if (!files.Exists(name)) return true;
    const std::string kept = FreeName(files, name);
    return Report(files.Move(name, kept) && files.Sync(kept), name, kept);
}

bool SetAside(Files& files, const std::string& name, ByteView bytes) {
    const std::string kept = FreeName(files, name);
    const bool done = files.Write(kept, bytes) && files.Sync(kept);
    if (!done) files.Delete(kept);  // on a full disk each start would leave another one
    return Report(done, name, kept);
}

}  // namespace velmora::transaction
