/*
 * Loads the configurations into two views: a sorted list that owns them, and a table by kind with
 * plain pointers to the same objects, so both must be rebuilt together.
 */
#include "rules/AchievementConfigManager.h"

#include <algorithm>

#include "core/config/AsyncConfigLoader.h"
#include "core/config/progress/AchievementConfig.h"
#include "rules/GameContext.h"

namespace velmora {

AchievementConfigManager::AchievementConfigManager() = default;
AchievementConfigManager::~AchievementConfigManager() = default;

engine::Routine AchievementConfigManager::InitCo() {
    AsyncConfigLoader<AchievementConfig> loader;
    co_await loader.LoadCo();
    // None's number is the size, so GetByType(None) falls outside and yields null.
    achievementsLookup.assign(static_cast<size_t>(AchievementType::None), nullptr);
    sortedAchivements.clear();
    for (const auto& config : loader.Found()) {
        sortedAchivements.push_back(config);
        const auto kind = static_cast<size_t>(config->Type);
        // The first configuration of a kind wins; later ones appear only in the list.
        if (kind < achievementsLookup.size() && !achievementsLookup[kind])
            achievementsLookup[kind] = config.get();
    }
    // Equal SortOrder keeps the loading order.
    std::ranges::stable_sort(sortedAchivements, {}, [](const auto& config) { return config->SortOrder; });
    co_await engine::EndOfFrame{};
}

const AchievementConfig* AchievementConfigManager::GetByType(AchievementType type) const {
    const auto kind = static_cast<size_t>(type);
    return kind < achievementsLookup.size() ? achievementsLookup[kind] : nullptr;
}

int32_t AchievementConfig::GetReward(AchievementRank rank) const {
    const AchievementEntry* entry = getEntryByRank(rank);
    // A rank without an entry pays nothing.
    if (!entry) return 0;
    return FeatureToggles::HasNewerEconomy() ? entry->Crystals_v2 : entry->Crystals;
}

}  // namespace velmora
