/*
 * Turns requests for bundles into open bundles, one at a time. RequestAssetBundle only queues;
 * each OnUpdate finishes the active download if it is done and then takes the next entry, which is
 * already held, read from the disk or fetched. The last two end in Hold, which opens the bundle
 * and raises AssetBundleLoaded. A failed download or a bundle that can't be opened raises nothing.
 */
#include "core/assets/RemoteAssetManager.h"

#include <algorithm>
#include <charconv>

#include "core/Phase.h"
#include "core/assets/BundleSize.h"
#include "engine/Digests.h"
#include "engine/Platform.h"

using engine::TheFiles;

namespace velmora {

REGISTER_COMPONENT(RemoteAssetManager, Phase::Tasks);

namespace {

constexpr engine::WebLimits kLimits{.totalSeconds = 600, .bodyBytes = kMostBundleBytes};
// Room for four bundles of the largest size.
constexpr uint64_t kMostCachedBytes = 256 << 20;

/// A name can contain folders, but no empty ones, no "." and no "..".
bool IsBundleName(const std::string& name) {
    // Running up to and including the size lets an empty name and a trailing slash yield an empty
    // part: "a/" gives "a", then an empty part at 2, and is refused.
    for (size_t from = 0; from <= name.size();) {
        const size_t slash = std::min(name.find('/', from), name.size());
        const std::string part = name.substr(from, slash - from);
        if (part.empty() || part == "." || part == "..") return false;
        from = slash + 1;
    }
    return true;
}

std::string EscapePath(const std::string& path) {
    std::string escaped;
    for (const char sign : path) escaped += sign == '/' ? "/" : engine::UrlEscape({&sign, 1});
    return escaped;
}

void Cache(const std::string& name, engine::ByteView file) {
    uint64_t cached = file.size();
    const std::vector<std::string> others = TheFiles().List("bundles");
    for (const std::string& other : others) cached += TheFiles().Size("bundles/" + other).value_or(0);
    // Everything older goes at once, before the new file is written: 200 MiB on the disk plus a
    // new 60 MiB exceed the limit of 256.
    if (cached > kMostCachedBytes)
        for (const std::string& other : others) TheFiles().Delete("bundles/" + other);
    TheFiles().Write(name, file);  // if that fails, the bundle is fetched again next time
}

}  // namespace

std::optional<std::string> RemoteAssetBundleIdentifier::GetHash() const {
    std::string digits = hash;
    for (char& digit : digits) {
        if (digit >= 'A' && digit <= 'F') digit = static_cast<char>(digit - 'A' + 'a');
        if ((digit < '0' || digit > '9') && (digit < 'a' || digit > 'f')) return std::nullopt;
    }
    return digits.size() == 32 ? std::optional(digits) : std::nullopt;
}

std::optional<uint32_t> RemoteAssetBundleIdentifier::GetCrc() const {
    uint32_t number = 0;
    const char* const end = crc.data() + crc.size();
    const auto [read, fault] = std::from_chars(crc.data(), end, number);
    // Both tests are needed: 4294967296 doesn't fit, and "12a" stops before the end.
    return fault == std::errc() && read == end ? std::optional(number) : std::nullopt;
}

bool RemoteAssetManager::DowloadQueueInfo::Fits(engine::ByteView file) const {
    return engine::Crc32(file) == CRC && engine::HexText(engine::Md5(file)) == Hash;
}

std::string RemoteAssetManager::StorageAt(const std::string& address) {
    // The search starts behind the double slash, so it finds the first slash of the path. Without
    // one the whole address is kept.
    return address.substr(0, address.find('/', address.find("//") + 2)) + "/starward-drift-assets/";
}

void RemoteAssetManager::OnCreate() {
    SingleComponent::OnCreate();
    // CleanUp deletes the files of open bundles too, so an instance whose owner is already
    // destroyed must leave them alone.
    if (!Owner().IsDestroyed()) AssetBundle::CleanUp();
}

void RemoteAssetManager::RequestAssetBundle(const RemoteAssetBundleIdentifier& bundleId) {
    const auto hash = bundleId.GetHash();
    const auto crc = bundleId.GetCrc();
    if (!hash || !crc || !IsBundleName(bundleId.name)) return;
    const DowloadQueueInfo wanted{bundleId.name, *hash, *crc};
    // AssetBundleLoaded is raised only once for several requests while the bundle is being fetched.
    const bool isComing = (activeRequest && activeRequestInfo == wanted) ||
                          std::ranges::find(downloadQueue, wanted) != downloadQueue.end();
    // A bundle that is already held is queued as well, so its event comes from checkDownloads, not
    // from within this call.
    if (!isComing) downloadQueue.push_back(wanted);
}

void RemoteAssetManager::OnUpdate() {
    checkDownloads();
    delayableTasks.ProcessTasks();
}

void RemoteAssetManager::checkDownloads() {
    if (activeRequest) {
        if (!activeRequest->IsDone()) return;
        // Emptied before Hold raises its event, so a handler that requests this bundle again isn't
        // taken for a duplicate. The local pointer keeps the body alive.
        const std::shared_ptr<engine::WebRequest> done = std::move(activeRequest);
        if (done->Status() == 200 && activeRequestInfo.Fits(done->Body())) {
            Cache(activeRequestInfo.CachedFile(), done->Body());
            Hold(activeRequestInfo, done->Body());
        }
    }
    if (!downloadQueue.empty()) StartNext();
}

void RemoteAssetManager::StartNext() {
    const DowloadQueueInfo next = std::move(downloadQueue.front());
    downloadQueue.pop_front();
    // It is loaded already, but the caller, such as a screen of a new scene, still waits for the event.
    if (IsHeld(next.Name, next.Hash)) return AssetBundleLoaded(next.Name);
    const std::optional<engine::Bytes> cached = TheFiles().Read(next.CachedFile());
    if (cached && next.Fits(*cached)) return Hold(next, *cached);
    activeRequest = engine::Web::Current().Get(AddressOf(next), kLimits);
    activeRequestInfo = next;
}

std::string RemoteAssetManager::AddressOf(const DowloadQueueInfo& info) const {
    const char* folder = engine::Platform::Current().name == "iOS" ? "ios/" : "android/";
    return assetURL + folder + EscapePath(info.Name) + "_" + info.Hash;
}

// The old bundle must go first: its destructor removes the assets by name and would take those of
// the new one with it.
void RemoteAssetManager::Hold(const DowloadQueueInfo& info, engine::ByteView file) {
    assetBundles.erase(info.Name);  // an older version's assets have the same names
    std::unique_ptr<AssetBundle> bundle = AssetBundle::Open(info.Name, file);
    if (!bundle) return;
    // Stored before the event, so that handlers can call GetAsset.
    assetBundles[info.Name] = {info.Hash, std::move(bundle)};
    AssetBundleLoaded(info.Name);
}

bool RemoteAssetManager::IsHeld(const std::string& name, const std::string& hash) const {
    const auto held = assetBundles.find(name);
    return held != assetBundles.end() && held->second.Hash == hash;
}

void RemoteAssetManager::LoadTemplate(
    const std::string& bundleName, const std::string& path,
    std::function<void(const std::shared_ptr<engine::Template>&)> callback) {
    if (!assetBundles.contains(bundleName)) return;
    const auto request = engine::Assets::LoadLater<engine::Template>(bundleName + "/" + path);
    delayableTasks.AddDelayableTask([this, request, bundleName, callback = std::move(callback)] {
        if (!request.IsDone()) return false;
        // Looked up again, since the bundle may have been unloaded during the load. IsUnderstood
        // can only tell now, after the load has recorded its faults.
        const auto held = assetBundles.find(bundleName);
        const bool isUsable = held != assetBundles.end() && held->second.Bundle->IsUnderstood();
        callback(isUsable ? request.Get<engine::Template>() : nullptr);
        return true;
    });
}

}  // namespace velmora
