#pragma once

// Fetches asset bundles from the game's storage, one after another, and holds them until they are unloaded.
// What was fetched once stays on the disk, so the next start needs no network for it.
//
//     RemoteAssetManager& remote = RemoteAssetManager::Instance();
//     remote.AssetBundleLoaded.Add<&Panel::OnBundleLoaded>(this);
//     remote.RequestAssetBundle(message.bundleId);

#include <cstdint>
#include <deque>
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "core/assets/AssetBundle.h"
#include "core/scene/SingleComponent.h"
#include "core/tasks/DelayableTaskQueue.h"
#include "engine/Template.h"
#include "engine/web/Web.h"

namespace velmora {

/// A bundle as a server names it.
struct RemoteAssetBundleIdentifier {
    std::string name;
    std::string hash;  // the MD5 of the file in hexadecimal digits
    std::string crc;   // its CRC-32 as a decimal number

    /// 32 lower-case digits; none when the text isn't such a hash.
    std::optional<std::string> GetHash() const;
    std::optional<uint32_t> GetCrc() const;
};

class RemoteAssetManager : public SingleComponent<RemoteAssetManager> {
public:
    static constexpr const char* kObjectName = "RemoteAssetManager";

    /// The URL of the storage; ends with a slash.
    std::string assetURL = StorageAt("https://assets.starward-drift.example");
    /// The URL of the storage on the host of that address, whose path is ignored.
    static std::string StorageAt(const std::string& address);

    /// Raised with the name of a requested bundle, once it can be used.
    engine::Event<const std::string&> AssetBundleLoaded;

    /// An invalid identifier is ignored. A bundle that can't be fetched may be requested again.
    void RequestAssetBundle(const RemoteAssetBundleIdentifier& bundleId);
    bool IsBundleLoaded(const RemoteAssetBundleIdentifier& bundleId) const {
        return IsHeld(bundleId.name, bundleId.GetHash().value_or(""));
    }

    using TemplateCallback = engine::Callback<const std::shared_ptr<engine::Template>&>;
    /// Loads a template of the bundle in the background. The callback gets null when there is no such
    /// template with a component T, or when the bundle refers to something unknown to this version of the
    /// game. It is never called when the bundle isn't loaded.
    template <class T>
    void GetAsset(const std::string& bundleName, const std::string& path, TemplateCallback callback) {
        LoadTemplate(bundleName, path, [callback](const std::shared_ptr<engine::Template>& loaded) {
            callback(loaded && loaded->Get<T>() ? loaded : nullptr);
        });
    }

    /// Together with everything that was loaded from them.
    void UnloadAllBundles() { assetBundles.clear(); }

    void OnCreate() override;
    void OnUpdate() override;

private:
    struct DowloadQueueInfo {
        std::string Name;
        std::string Hash;  // 32 lower-case digits
        uint32_t CRC = 0;

        bool operator==(const DowloadQueueInfo&) const = default;
        bool Fits(engine::ByteView file) const;
        /// The path on the disk. Bundles with the same content share a file, whatever their names are.
        std::string CachedFile() const { return "bundles/" + Hash; }
    };

    struct HeldBundle {
        std::string Hash;
        std::unique_ptr<AssetBundle> Bundle;
    };

    bool IsHeld(const std::string& name, const std::string& hash) const;
    void checkDownloads();
    void StartNext();
    std::string AddressOf(const DowloadQueueInfo& info) const;
    void Hold(const DowloadQueueInfo& info, engine::ByteView file);
    void LoadTemplate(const std::string& bundleName, const std::string& path,
                      std::function<void(const std::shared_ptr<engine::Template>&)> callback);

    std::deque<DowloadQueueInfo> downloadQueue;
    std::shared_ptr<engine::WebRequest> activeRequest;
    DowloadQueueInfo activeRequestInfo;
    std::map<std::string, HeldBundle> assetBundles;  // by name
    util::DelayableTaskQueue delayableTasks;
};

}  // namespace velmora
