#pragma once

// Keeps the assets of weak references in memory, once they were requested, until the scene changes.
// EnsureSync loads them at once; Ensure loads them in the background, as many in a frame as there is time
// for.

#include <deque>
#include <memory>
#include <span>
#include <string>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "core/assets/WeakReference.h"
#include "core/scene/SingleComponent.h"

namespace velmora {

class AssetCache : public SingleComponent<AssetCache> {
public:
    static constexpr const char* kObjectName = "AssetCache";

    /// Loads at once what isn't cached yet.
    void EnsureSync(const AnyWeakReference& reference) { EnsureSync({&reference, 1}); }
    void EnsureSync(std::span<const AnyWeakReference> references);
    /// Calls back once all of them are cached, at once if they are already. GetObject can still return null
    /// in the callback: when an asset couldn't be loaded, or when UnloadUnused was called meanwhile.
    void Ensure(const AnyWeakReference& reference, engine::Callback<> callback) {
        Ensure({&reference, 1}, std::move(callback));
    }
    void Ensure(std::span<const AnyWeakReference> references, engine::Callback<> callback);

    /// None when it isn't cached, doesn't exist or is of another class. Never loads.
    template <class T>
    std::shared_ptr<T> GetObject(const WeakReference<T>& reference) const {
        const auto found = cache.find(reference.GetGUID());
        return found == cache.end() ? nullptr : std::dynamic_pointer_cast<T>(found->second);
    }
    /// Loads it at once when it isn't cached. None when there is no such asset.
    template <class T>
    std::shared_ptr<T> LoadSync(const WeakReference<T>& reference) {
        EnsureSync(reference);
        return GetObject(reference);
    }
    bool isGuidCached(const std::string& guid) const { return cache.contains(guid); }
    /// Whether the asset is waiting to be loaded in the background, or being loaded now.
    bool isGuidQueued(const std::string& guid) const;
    /// Clears the cache, so that the engine can unload the assets that nothing else uses.
    void UnloadUnused() { cache.clear(); }

    void OnStart() override { StartRoutine(Work()); }

private:
    struct Loading {
        std::string guid;
        engine::AssetRequest request;
    };
    struct AssetCacheCallbackHelper {
        std::unordered_set<std::string> waitingIds;
        engine::Callback<> Callback;
    };

    engine::Routine Work();
    void ReportCached(const std::string& guid);

    std::unordered_map<std::string, std::shared_ptr<engine::Asset>> cache;  // by GUID; none for a failed load
    /// The first one is being loaded.
    std::deque<Loading> loadQueue;
    std::vector<AssetCacheCallbackHelper> waitingCallbacks;
};

}  // namespace velmora
