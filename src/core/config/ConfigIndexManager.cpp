/*
 * Connects a class of configuration with the index that lists its files. The class name leads
 * through a fixed table to an index path, and the loaded index gives the list of paths. A class
 * without an index and an index that can't be loaded both end in an empty list, so callers can
 * loop over the result without a test.
 */
#include "core/config/ConfigIndexManager.h"

#include <algorithm>
#include <set>
#include <utility>

#include "engine/Log.h"

namespace velmora {

REGISTER_RECORD(ConfigAssetIndex);

namespace {

// The first name has to match the registered class name exactly, since the search compares whole
// strings.
constexpr std::pair<std::string_view, std::string_view> kIndexFiles[] = {
    {"LevelBackgroundConfig", "index_001"},
    {"SectorBalancingConfig", "index_003"},
    {"BoostDefinitionConfig", "index_005"},
    {"PermanentBoostConfig", "index_006"},
    {"DailyRaffleConfig", "index_007"},
    {"InstantBoostConfig", "index_008"},
    {"MusicTrackConfig", "index_009"},
    {"ObjectiveConfig", "index_010"},
    {"PremiumShopItemConfig", "index_011"},
    {"PromotionConfig", "index_012"},
    {"PlayerShipAbilityConfig", "index_014"},
    {"PlayerShipPropertyConfig", "index_015"},
    {"ItemConfig", "index_016"},
    {"ShipPartConfig", "index_017"},
    {"ShipColorStyleConfig", "index_018"},
    {"ShipPartModifierDescriptionConfig", "index_019"},
    {"CommandGroup", "index_021"},
    {"TemporaryBoostConfig", "index_022"},
    {"FlyingChestConfig", "index_023"},
    {"AchievementConfig", "index_024"},
    {"EventConfig", "index_025"},
    {"EnergyConfig", "index_026"},
    {"TechtreeEntryConfig", "index_027"},
    {"DeviceSpecificConfig", "index_028"},
    {"EnemyGroupsConfig", "index_029"},
    {"PredefinedLocaConfig", "index_030"},
};

}  // namespace

void ConfigAssetIndex::Check(std::vector<std::string>& complaints) const {
    std::set<std::string> known;
    // insert reports whether the path was new; a path listed three times gives two complaints.
    for (const std::string& file : files)
        if (!known.insert(file).second) complaints.push_back("\"" + file + "\" is listed twice");
}

void ConfigAssetIndex::AddFileToIndex(const std::string& path) {
    if (std::find(files.begin(), files.end(), path) == files.end()) files.push_back(path);
}

// "ShipPartConfig" gives "ConfigIndex/index_017"; a class that isn't in the table gives an empty
// string, which IsIndexedType relies on.
std::string ConfigIndexManager::GetIndexFileForType(std::string_view className) {
    const auto found = std::find_if(std::begin(kIndexFiles), std::end(kIndexFiles),
                                    [&](const auto& entry) { return entry.first == className; });
    return found == std::end(kIndexFiles) ? std::string() : "ConfigIndex/" + std::string(found->second);
}

std::vector<std::string> ConfigIndexManager::GetIndexedFiles(std::string_view className) {
    const std::string indexFile = GetIndexFileForType(className);
    const auto index = indexFile.empty() ? nullptr : engine::Assets::TryLoad<ConfigAssetIndex>(indexFile);
    // Returns a copy, so the list stays valid when the index is released.
    return index ? index->GetFiles() : std::vector<std::string>();
}

void ConfigIndexManager::ReportMissing(const std::string& path) {
    engine::LogError("An index lists a file that isn't there or holds something else", path);
}

}  // namespace velmora
