/*
 * Reads, writes and retires the pair of files that holds one old savegame. A file consists of the
 * content's length, the content and a signature; StoreRawData writes this layout and Load checks
 * it before the content is parsed. LoadDataFromFile then picks the newer copy by TimestampOf.
 * Renaming or deleting the files makes ExistsFile false, which marks the savegame as done.
 */
#include "gamedb/legacy/SaveGameUtil.h"

#include <algorithm>
#include <array>

#include "core/ClientBuildConfig.h"
#include "core/DataStream.h"
#include "engine/Digests.h"
#include "engine/Log.h"
#include "engine/Platform.h"
#include "engine/SafeFiles.h"
#include "gamedb/legacy/ObjectGraph.h"

using engine::Bytes;
using engine::ByteView;
using engine::Json;

namespace velmora::savegame::SaveGameUtil {

namespace {

constexpr std::array kCopies = {"-A", "-B"};

std::string NameOf(const std::string& id, const char* copy) { return id + copy + ".dat"; }

// The signature is everything behind the content and must match in length, too, so a file with
// additional bytes at its end is refused.
bool IsSigned(ByteView data, ByteView signature) {
    const auto matches = [&](const auto& digest) { return std::ranges::equal(signature, digest); };
    const std::string key = pellax::ClientBuildConfigManager::Instance().SavegameKey();
    return matches(engine::HmacSha256(engine::BytesOf(key), data)) ||
           matches(engine::Md5(data));  // the oldest ones
}

Json Load(const std::string& file) {
    const auto bytes = engine::ReadFile(engine::TheFiles(), file);
    if (!bytes) return {};
    DataStream stream{ByteView(*bytes)};
    const int32_t length = stream.ReadInt();
    const ByteView rest = ByteView(*bytes).subspan(stream.Position());
    // The order matters: a negative length would become huge in the cast, and first and subspan
    // need a length within the data.
    const bool isWhole = length > 0 && static_cast<size_t>(length) <= rest.size() &&
                         IsSigned(rest.first(length), rest.subspan(length));
    const auto savegame = isWhole ? ReadObjectGraph(rest.first(length)) : std::nullopt;
    if (!savegame) engine::LogError("An old savegame can't be read, and stays as it is", file);
    return savegame.value_or(Json());
}

}  // namespace

bool ExistsFile(const std::string& id) {
    return std::ranges::any_of(kCopies,
                               [&](const char* copy) { return engine::TheFiles().Exists(NameOf(id, copy)); });
}

std::vector<std::string> UnreadableFiles(const std::string& id) {
    const engine::Files& files = engine::TheFiles();
    std::vector<std::string> refused;
    // Reads each file in full, but doesn't check its content: a damaged file that can be read
    // isn't listed.
    for (const char* copy : kCopies)
        if (std::string name = NameOf(id, copy); files.Exists(name) && !ReadFile(files, name))
            refused.push_back(std::move(name));
    return refused;
}

Json LoadDataFromFile(const std::string& id) {
    Json a = Load(NameOf(id, kCopies[0])), b = Load(NameOf(id, kCopies[1]));
    if (a.Is(Json::Kind::Null)) return b;
    // With equal timestamps the first copy wins.
    return !b.Is(Json::Kind::Null) && TimestampOf(a).ticks < TimestampOf(b).ticks ? b : a;
}

bool StoreRawData(const std::string& id, ByteView data) {
    const std::string key = pellax::ClientBuildConfigManager::Instance().SavegameKey();
    Bytes file;
    DataStream stream(file);
    stream.Write(static_cast<int32_t>(data.size()));
    stream.WriteBytes(data);
    stream.WriteBytes(engine::HmacSha256(engine::BytesOf(key), data));
    // The first copy is written and synced before the second is touched. If that fails, the second
    // file stays as it was.
    return std::ranges::all_of(kCopies, [&](const char* copy) {
        const std::string name = NameOf(id, copy);
        return engine::TheFiles().Write(name, file) && engine::TheFiles().Sync(name);
    });
}

bool MarkFileDeleted(const std::string& id) {
    engine::Files& files = engine::TheFiles();
    // A missing file counts as done, so the call can be repeated after only one of the two was
    // renamed.
    return std::ranges::all_of(kCopies, [&](const char* copy) {
        return !files.Exists(NameOf(id, copy)) || files.Move(NameOf(id, copy), id + copy + ".old");
    });
}

bool DeleteFile(const std::string& id) {
    bool isGone = true;
    // Delete stands before isGone, so that the second file is deleted even when the first one
    // fails.
    for (const char* copy : kCopies) isGone = engine::TheFiles().Delete(NameOf(id, copy)) && isGone;
    return isGone;
}

engine::DateTime TimestampOf(const Json& savegame) {
    // Savegames keep their time under one of two names; the presence of "Timestamp" decides which
    // is read.
    const bool isContainer = savegame.Find("Timestamp") != nullptr;
    return engine::DateTime(savegame[isContainer ? "Timestamp" : "saveGameTimestamp"]["ticks"].Long());
}

}  // namespace velmora::savegame::SaveGameUtil
