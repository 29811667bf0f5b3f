#include "rules/AchievementConfigManager.h"

#include <algorithm>

#include "core/config/AsyncConfigLoader.h"
#include "core/config/progress/AchievementConfig.h"
#include "core/texts/GameUtil.h"
#include "rules/GameContext.h"

namespace velmora {

AchievementConfigManager::AchievementConfigManager() = default;
AchievementConfigManager::~AchievementConfigManager() = default;

engine::Routine AchievementConfigManager::InitCo() {
    AsyncConfigLoader<AchievementConfig> loader;
    co_await loader.LoadCo();
    achievementsLookup.assign(static_cast<size_t>(AchievementType::None), nullptr);
    sortedAchivements.clear();
    for (const auto& config : loader.Data()) {
        if (!config) continue;
        sortedAchivements.push_back(config);
        const auto kind = static_cast<size_t>(config->Type);
        if (kind < achievementsLookup.size() && !achievementsLookup[kind])
            achievementsLookup[kind] = config.get();
    }
    std::ranges::stable_sort(sortedAchivements, {}, [](const auto& config) { return config->SortOrder; });
    co_await engine::EndOfFrame{};
}

const AchievementConfig* AchievementConfigManager::GetByType(AchievementType type) const {
    const auto kind = static_cast<size_t>(type);
    return kind < achievementsLookup.size() ? achievementsLookup[kind] : nullptr;
}

int32_t AchievementConfig::GetReward(AchievementRank rank) const {
    constexpr util::Version newEconomy{1, 4, 6};
    const AchievementEntry* entry = getEntryByRank(rank);
    if (!entry) return 0;
    const GameContext& context = GameContext::Instance();
    const auto installed = util::GameUtil::ParseVersion(context.InstallVersion());
    const bool isNew = context.ABGroup() == "eco_v2_test" || (installed && *installed >= newEconomy);
    return isNew ? entry->Crystals_v2 : entry->Crystals;
}

}  // namespace velmora
