#pragma once

// A list of all events that run now, each with the banner that its configuration names.

#include "core/assets/AssetCache.h"
#include "core/config/events/EventConfig.h"
#include "rules/EventConfigManager.h"
#include "ui/PooledList.h"

namespace velmora::ui {

/// In the place of those that were shown before. The first banners stand at that index among the list's
/// children; the event that was configured last stands first.
template <class Banner>
void ShowRunningEvents(PooledList<Banner>& banners, engine::Object& list, int index,
                       WeakPrefetchableReference EventConfig::*banner) {
    banners.Clear();
    for (const auto& event : EventConfigManager::Instance().EventConfigs()) {
        const WeakPrefetchableReference& source = (*event).*banner;
        if (!event->IsActive() || !source.IsAssigned()) continue;
        Banner* shown = banners.Add(AssetCache::Instance().LoadSync(source), list);
        if (!shown) continue;
        shown->Owner().SetSiblingIndex(index);
        shown->SetConfig(event);
    }
}

}  // namespace velmora::ui
