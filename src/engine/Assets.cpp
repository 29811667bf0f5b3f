#include "engine/Assets.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "engine/Log.h"
#include "engine/Platform.h"

namespace engine {

namespace fs = std::filesystem;

namespace {

Assets* currentAssets = nullptr;

std::string FindFile(const std::string& start, const std::vector<std::string>& endings) {
    for (const std::string& ending : endings) {
        std::error_code error;
        if (fs::is_regular_file(start + ending, error)) return start + ending;
    }
    return {};
}

}  // namespace

std::string Asset::Name() const { return path.substr(path.rfind('/') + 1); }

Assets::Assets() : before(std::exchange(currentAssets, this)) {}

Assets::~Assets() {
    for (auto& [key, slot] : slots)
        if (slot.asset) slot.asset->ReleaseReferences();
    slots.clear();
    currentAssets = before;
}

Assets& Assets::Current() { return *currentAssets; }

std::shared_ptr<Asset> Assets::Get(const AssetClass& type, const std::string& path) {
    Slot& slot = slots[type.name + ":" + path];  // references into the map stay valid while others are added
    if (slot.asset) return slot.asset;
    if (slot.loading) {
        LogError("a " + type.name + " that needs itself to be loaded", path);
        return nullptr;
    }
    const std::string file = FileOf(type, path);
    if (file.empty()) {
        LogError("there is no " + type.name + " of this name", path);
        return nullptr;
    }
    slot.file = file;
    slot.loading = true;
    std::shared_ptr<Asset> asset = type.load(file, path, problems);
    slot.loading = false;
    // The problems of assets that were loaded on behalf of this one are in the log already.
    for (; loggedProblems < problems.size(); ++loggedProblems) LogError(problems[loggedProblems].Text());
    if (asset) asset->path = path;
    return slot.asset = asset;
}

void Assets::Announce(const AssetClass& type, const std::string& path, std::shared_ptr<Asset> unfinished) {
    unfinished->path = path;
    slots[type.name + ":" + path].asset = std::move(unfinished);
}

bool Assets::IsLoading(const AssetClass& type, const std::string& path) const {
    const auto slot = slots.find(type.name + ":" + path);
    return slot != slots.end() && slot->second.loading;
}

AssetRequest Assets::Request(const AssetClass& type, const std::string& path) {
    AssetRequest request;
    request.state->type = &type;
    request.state->path = path;
    requests.push_back(request.state);
    return request;
}

void Assets::LoadRequested(double budget) {
    const double start = TheClock().RealSeconds();
    while (!requests.empty()) {
        const std::shared_ptr<AssetRequest::State> next = requests.front();
        requests.pop_front();
        if (next.use_count() > 1) next->asset = Get(*next->type, next->path);
        next->done = true;
        if (TheClock().RealSeconds() - start >= budget) return;
    }
}

void Assets::UnloadUnused() {
    // Dropping one asset can free others, so go on until nothing changes.
    for (bool changed = true; changed;) {
        changed = false;
        for (auto slot = slots.begin(); slot != slots.end();) {
            const bool unused = !slot->second.loading && slot->second.asset.use_count() <= 1;
            changed |= unused;
            slot = unused ? slots.erase(slot) : std::next(slot);
        }
    }
}

std::string Assets::FileOf(const AssetClass& type, const std::string& path) const {
    if (path.empty() || path[0] == '/' || path.find("..") != std::string::npos) return {};
    std::string file = FindFile(Platform::Current().assetFolder + "/" + type.folder + path, type.endings);
    for (const auto& [name, folder] : addedFolders)
        if (file.empty() && path.starts_with(name))
            file = FindFile(folder + "/" + type.folder + path.substr(name.size()), type.endings);
    return file;
}

void Assets::AddFolder(const std::string& name, const std::string& folder) {
    addedFolders.emplace_back(name + "/", folder);
}

void Assets::RemoveFolder(const std::string& name) {
    const auto removed = std::find_if(addedFolders.begin(), addedFolders.end(),
                                      [&](const auto& added) { return added.first == name + "/"; });
    if (removed == addedFolders.end()) return;
    std::erase_if(slots, [&](const auto& entry) {
        const Slot& slot = entry.second;
        return slot.asset && !slot.loading && slot.file.starts_with(removed->second + "/");
    });
    addedFolders.erase(removed);
}

/// 128 bits from two FNV-1a hashes with different starts: no protection against collisions made on purpose.
std::string Assets::GuidOf(const AssetClass& type, const std::string& path) {
    static constexpr char digits[] = "0123456789abcdef";
    std::string guid;
    for (uint64_t sum : {0xcbf29ce484222325ull, 0x84222325cbf29ce4ull}) {
        for (const char c : type.folder + path)
            sum = (sum ^ static_cast<unsigned char>(c)) * 0x100000001b3ull;
        for (int shift = 60; shift >= 0; shift -= 4) guid += digits[sum >> shift & 15];
    }
    return guid;
}

std::vector<std::string> FilesBelow(const std::string& folder, std::error_code& error) {
    std::vector<std::string> files;
    for (fs::recursive_directory_iterator entry(folder, error), end; !error && entry != end;
         entry.increment(error))
        if (entry->is_regular_file(error)) files.push_back(entry->path().lexically_relative(folder).string());
    std::sort(files.begin(), files.end());
    return files;
}

std::optional<std::string> ReadTextFile(const std::string& file) {
    std::ifstream stream(file, std::ios::binary);
    std::ostringstream text;
    if (!stream || !(text << stream.rdbuf())) return std::nullopt;
    return std::move(text).str();
}

std::optional<Json> ReadJsonFile(const std::string& file, const std::string& shownAs, Faults& faults) {
    const auto text = ReadTextFile(file);
    if (!text) {
        faults.push_back({shownAs, 0, "can't be read"});
        return std::nullopt;
    }
    Json::Fault fault;
    auto json = Json::ParseAuthored(*text, fault);
    if (!json) faults.push_back({shownAs, fault.line, fault.what});
    return json;
}

}  // namespace engine
