/*
 * Loads the background configurations in a coroutine and then finds them by sector or by name with
 * a linear search. Before InitCo has finished, the list is empty and both lookups find nothing.
 */
#include "combat/visuals/LevelBackgroundConfigManager.h"

#include <algorithm>

#include "core/config/AsyncConfigLoader.h"

namespace velmora {

engine::Routine LevelBackgroundConfigManager::InitCo() {
    AsyncConfigLoader<LevelBackgroundConfig> loader;
    co_await loader.LoadCo();
    backgroundConfigs = loader.Found();
}

LevelBackgroundConfigManager::Configs LevelBackgroundConfigManager::GetBySector(int sector) const {
    Configs found;
    // Several configurations may cover the same sector, so the result can hold more than one, or
    // none.
    std::ranges::copy_if(backgroundConfigs, std::back_inserter(found),
                         [&](const auto& config) { return config->Sectors.ContainsSector(sector); });
    return found;
}

std::shared_ptr<LevelBackgroundConfig> LevelBackgroundConfigManager::GetByName(std::string_view name) const {
    const auto found =
        std::ranges::find_if(backgroundConfigs, [&](const auto& config) { return config->Name() == name; });
    return found == backgroundConfigs.end() ? nullptr : *found;
}

}  // namespace velmora
