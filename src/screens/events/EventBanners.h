#pragma once

// A list of all events that run now, each with the banner that its configuration names.

#include "core/assets/AssetCache.h"
#include "core/config/events/EventConfig.h"
#include "rules/EventConfigManager.h"
#include "ui/PooledList.h"

namespace velmora::ui {

/// Replaces the banners that were shown before. The new ones are inserted at that index among the list's
/// children, in reverse order of the configuration.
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
