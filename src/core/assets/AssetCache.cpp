/*
 * Loads assets into one cache, either at once or through a queue that the routine Work empties
 * from the front. Ensure notes which GUIDs a caller still lacks; ReportCached strikes them off and
 * calls back when none is left. A failed load is cached as null, so it isn't tried again and still
 * releases those waiting.
 */
#include "core/assets/AssetCache.h"

#include <algorithm>

#include "core/Phase.h"

namespace velmora {

REGISTER_COMPONENT(AssetCache, Phase::Tasks);

void AssetCache::EnsureSync(std::span<const AnyWeakReference> references) {
    for (const AnyWeakReference& reference : references)
        if (reference.IsAssigned() && !isGuidCached(reference.GetGUID()))
            cache[reference.GetGUID()] = reference.LoadSync();
}

void AssetCache::Ensure(std::span<const AnyWeakReference> references, engine::Callback<> callback) {
    std::unordered_set<std::string> missing;
    for (const AnyWeakReference& reference : references) {
        const std::string& guid = reference.GetGUID();
        if (!reference.IsAssigned() || isGuidCached(guid)) continue;
        if (!isGuidQueued(guid)) loadQueue.push_back({guid, reference.LoadAsync()});
        // Also when another caller queued it: the load is shared, but each caller waits for it.
        missing.insert(guid);
    }
    if (missing.empty()) return callback();
    waitingCallbacks.push_back({std::move(missing), std::move(callback)});
}

bool AssetCache::isGuidQueued(const std::string& guid) const {
    return std::ranges::find(loadQueue, guid, &Loading::guid) != loadQueue.end();
}

engine::Routine AssetCache::Work() {
    for (;;) {
        while (loadQueue.empty()) co_await engine::EndOfFrame{};
        const std::string guid = loadQueue.front().guid;
        if (!isGuidCached(guid)) {
            const engine::AssetRequest request = loadQueue.front().request;
            while (!request.IsDone()) co_await engine::EndOfFrame{};
            // EnsureSync may have loaded it meanwhile.
            cache.try_emplace(guid, request.Get<engine::Asset>());
        }
        // Removed before the callbacks run, so that one which clears the cache and asks for this
        // asset again gets a new load.
        loadQueue.pop_front();
        ReportCached(guid);
    }
}

void AssetCache::ReportCached(const std::string& guid) {
    // From the last to the first: a callback may append new entries, which wait for other assets.
    for (size_t i = waitingCallbacks.size(); i-- > 0;) {
        AssetCacheCallbackHelper& waiting = waitingCallbacks[i];
        if (waiting.waitingIds.erase(guid) == 0 || !waiting.waitingIds.empty()) continue;
        // Taken out and erased before the call: an Ensure in the callback can reallocate the
        // vector and leave the reference dangling.
        const engine::Callback<> callback = std::move(waiting.Callback);
        waitingCallbacks.erase(waitingCallbacks.begin() + static_cast<std::ptrdiff_t>(i));
        callback();
    }
}

}  // namespace velmora
