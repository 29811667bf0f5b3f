/*
 * Holds the loaded chest configurations and finds them by id; before InitCo has finished, the list
 * is empty.
 */
#include "rules/FlyingChestConfigManager.h"

#include <algorithm>

#include "core/config/AsyncConfigLoader.h"
#include "core/config/shop/FlyingChestConfig.h"

namespace velmora {

engine::Routine FlyingChestConfigManager::InitCo() {
    AsyncConfigLoader<FlyingChestConfig> loader;
    co_await loader.LoadCo();
    chestConfigs = loader.Found();
}

std::shared_ptr<FlyingChestConfig> FlyingChestConfigManager::GetById(std::string_view id) const {
    // The explicit return type makes the comparison use a view; otherwise each Id would be copied.
    const auto found =
        std::ranges::find(chestConfigs, id, [](const auto& chest) -> std::string_view { return chest->Id; });
    return found == chestConfigs.end() ? nullptr : *found;
}

}  // namespace velmora
