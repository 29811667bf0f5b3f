/*
 * Packs a folder of assets into one block of bytes, and makes such a block loadable again. Open
 * unpacks the bytes into a numbered folder, adds that folder to the engine's assets and only then
 * measures it, since the measuring finds templates through those assets. The destructor takes both
 * steps back, also for a bundle that Open gives up on. IsUnderstood judges by the faults recorded
 * since the bundle was opened.
 */
#include "core/assets/AssetBundle.h"

#include <algorithm>
#include <filesystem>
#include <span>
#include <vector>

#include "core/DataStream.h"
#include "core/assets/TemplateSizes.h"
#include "engine/Assets.h"
#include "engine/Log.h"
#include "engine/Platform.h"

namespace velmora {

namespace {

constexpr int32_t kSignature = 0x31424453;  // "SDB1"
constexpr const char* kOpenFolder = "bundles/open";

void RemoveFolder(const std::string& folder) {
    std::error_code error;
    std::filesystem::remove_all(engine::TheFiles().PathOf(folder), error);
}

bool FitsInMemory(const std::string& name, const std::string& folder) {
    constexpr size_t mostBytes = 2 << 20;  // of JSON files, which become objects
    constexpr int mostNodes = 20'000;
    TemplateSizes sizes;
    size_t bytes = 0;
    int nodes = 0;
    std::error_code error;
    for (const std::string& file : engine::FilesBelow(folder, error)) {
        const std::filesystem::path path(file);
        if (path.extension() != ".json") continue;
        bytes += std::filesystem::file_size(folder + "/" + file, error);
        // A failed file_size returns the largest number, which would wrap the sum to one less than
        // before, so the error is tested as well.
        if (error || bytes > mostBytes) return false;
        if (*path.begin() != "templates") continue;
        // In the bundle "spring", templates/menu/Greeting.json is measured as
        // spring/menu/Greeting.
        const std::string inner = path.lexically_relative("templates").replace_extension().string();
        nodes += sizes.Of(name + "/" + inner);
        if (nodes > mostNodes) return false;
    }
    return !error;
}

}  // namespace

// A bundle lists its files first, each with its length; all their bytes follow in that order.

std::optional<engine::Bytes> AssetBundle::Pack(const std::string& folder) {
    std::error_code error;
    const std::vector<std::string> files = engine::FilesBelow(folder, error);
    if (error || files.empty()) return std::nullopt;

    engine::Bytes packed, contents;
    DataStream stream(packed);
    stream.Write(kSignature);
    stream.Write(static_cast<int32_t>(files.size()));
    for (const std::string& file : files) {
        const std::optional<std::string> text = engine::ReadTextFile(folder + "/" + file);
        if (!text) return std::nullopt;
        stream.Write(file);
        stream.Write(static_cast<int32_t>(text->size()));
        contents.insert(contents.end(), text->begin(), text->end());
    }
    stream.WriteBytes(contents);
    return packed;
}

std::unique_ptr<AssetBundle> AssetBundle::Open(const std::string& name, engine::ByteView packed) {
    static int opened = 0;
    std::unique_ptr<AssetBundle> bundle(
        new AssetBundle(name, std::string(kOpenFolder) + "/" + std::to_string(++opened)));
    if (!bundle->Unpack(packed)) {
        engine::LogError("The asset bundle can't be unpacked.", name);
        return nullptr;
    }
    const std::string path = engine::TheFiles().PathOf(bundle->folder);
    bundle->faultsBefore = engine::Assets::Current().Problems().size();
    engine::Assets::Current().AddFolder(name, path);
    if (!FitsInMemory(name, path)) {
        engine::LogError("The asset bundle unfolds to more than any screen needs.", name);
        return nullptr;
    }
    return bundle;
}

bool AssetBundle::Unpack(engine::ByteView packed) const {
    struct Entry {
        std::string path;
        size_t size;
    };
    DataStream stream(packed);
    if (stream.ReadInt() != kSignature) return false;
    std::vector<Entry> entries(stream.ReadCount(9));
    for (Entry& entry : entries) {
        entry.path = stream.ReadText();
        // A negative length becomes a huge one, -1 for example 4294967295, and then fails the
        // comparison with the remaining bytes.
        entry.size = static_cast<uint32_t>(stream.ReadInt());
    }
    if (stream.Failed()) return false;

    engine::ByteView rest = packed.subspan(stream.Position());
    for (const Entry& entry : entries) {
        if (entry.size > rest.size()) return false;
        // Write refuses a path that leads out of the folder.
        if (!engine::TheFiles().Write(folder + "/" + entry.path, rest.first(entry.size))) return false;
        rest = rest.subspan(entry.size);
    }
    // Bytes left over mean that the list and the contents disagree. Files written by then go with
    // the bundle's destructor.
    return rest.empty();
}

// The assets are withdrawn before their files are deleted.
AssetBundle::~AssetBundle() {
    engine::Assets::Current().RemoveFolder(name);
    RemoveFolder(folder);
}

// faultsBefore is a position in the list, so this relies on the list never shrinking. The added
// slashes match whole folder names: "spring" is found in "spring/Greeting" but not in
// "offspring/Greeting".
bool AssetBundle::IsUnderstood() const {
    const engine::Faults& faults = engine::Assets::Current().Problems();
    return std::ranges::none_of(std::span(faults).subspan(faultsBefore), [&](const engine::Fault& fault) {
        return ("/" + fault.file).find("/" + name + "/") != std::string::npos;
    });
}

// Deletes the parent of all unpacked folders, so no bundle may be open.
void AssetBundle::CleanUp() { RemoveFolder(kOpenFolder); }

}  // namespace velmora
