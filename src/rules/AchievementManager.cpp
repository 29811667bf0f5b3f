/*
 * Derives the state of an achievement anew from the saved statistics and ship data, and keeps
 * nothing itself. GetValue measures the progress of a kind, GetRank and HasUnlocked compare it
 * with the thresholds in the kind's configuration, and the ranks already taken or seen come from
 * the statistics. These methods only read: until a rank is recorded as seen or taken elsewhere,
 * the same one is reported again.
 */
#include "rules/AchievementManager.h"

#include <algorithm>

#include "core/config/progress/AchievementConfig.h"
#include "core/config/ship/PlayerShipAbilityConfig.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/ShipData.h"
#include "gamedb/model/Statistics.h"
#include "rules/AchievementConfigManager.h"
#include "rules/GameContext.h"
#include "rules/PlayerShipConfigManager.h"

namespace velmora {

using transaction::TransactionDBManager;

namespace {

// Ranks are used as consecutive numbers, with None as 0 and this one as the top.
constexpr int kHighestRank = static_cast<int>(AchievementRank::GoldUltimate);

// Steps through the kinds in the order of the enum. The loops below end at None, so None has to
// stay behind the last kind.
AchievementType Next(AchievementType type) {
    return static_cast<AchievementType>(static_cast<int32_t>(type) + 1);
}

// Uses are counted under the configuration's id, not the type, so an ability without configuration
// counts as 0.
uint64_t UsesOf(ShipAbilityType type) {
    const PlayerShipAbilityConfig* ability = PlayerShipConfigManager::Instance().GetAbilityConfigByType(type);
    return ability ? TransactionDBManager::Instance().Statistics().techsUsed.GetUsedTechCount(ability->Id)
                   : 0;
}

const transaction::db::Statistics::Achievements& Ranks() {
    return TransactionDBManager::Instance().Statistics().achievements;
}

}  // namespace

double AchievementManager::GetValue(AchievementType type) const {
    const auto& statistics = TransactionDBManager::Instance().Statistics();
    const auto& ship = TransactionDBManager::Instance().ShipData();
    const auto uses = [](ShipAbilityType ability) { return static_cast<double>(UsesOf(ability)); };
    switch (type) {
        case AchievementType::Enemies_Killed:
            return static_cast<double>(statistics.kills.enemies);
        case AchievementType::Bosses_Killed:
            return static_cast<double>(statistics.kills.boss);
        case AchievementType::Collected_Credits:
            return statistics.currencies.Credits.Amount();
        // The upgrade levels come from the ship's data, not from the statistics, so they follow
        // what is stored for the ship now.
        case AchievementType::Upgrade_MG:
            return ship.upgrades.GetLevel(ShipPropertyType::MachineGun);
        case AchievementType::Upgrade_Missile:
            return ship.upgrades.GetLevel(ShipPropertyType::Missile);
        case AchievementType::Upgrade_Hull:
            return ship.upgrades.GetLevel(ShipPropertyType::Hull);
        case AchievementType::Upgrade_Tech:
            return ship.upgrades.GetLevel(ShipPropertyType::Abilities);
        case AchievementType::Reach_Sector:
            return statistics.progress.HighestSector();
        case AchievementType::Collected_Scrap:
            return static_cast<double>(statistics.ship.Scrap);
        case AchievementType::Collected_Fragments:
            return ship.fragments.Count();
        case AchievementType::Used_Bomb:
            return uses(ShipAbilityType::Bomb_Bomb);
        case AchievementType::Used_Laser_Beam:
            return uses(ShipAbilityType::Laser_Beam);
        case AchievementType::Used_Gatling:
            return uses(ShipAbilityType::Laser_Gatling);
        case AchievementType::Used_Deflect:
            return uses(ShipAbilityType::Shield_Deflect);
        case AchievementType::Used_Burst:
            return uses(ShipAbilityType::Bomb_Burst);
        case AchievementType::Used_IonStorm:
            return uses(ShipAbilityType::Laser_IonStorm);
        case AchievementType::Used_Drones:
            return uses(ShipAbilityType::Laser_Drones);
        case AchievementType::Used_Techs:
            return static_cast<double>(statistics.techsUsed.UsedCount());
        case AchievementType::Dimension_Jumps:
            // Dimension 1 is where a player begins, without a jump: dimension 3 means two jumps.
            return statistics.progress.Dimension - 1;
        case AchievementType::Spent_Dark_Matter:
            return statistics.currencies.SpentDarkMatter;
        case AchievementType::Chests_Opened:
            return static_cast<double>(statistics.chests.OpenedChests);
        case AchievementType::None:
            break;
    }
    return 0;
}

AchievementRank AchievementManager::GetRank(AchievementType type) const {
    const AchievementConfig* config = AchievementConfigManager::Instance().GetByType(type);
    if (!config) return AchievementRank::None;
    const double value = GetValue(type);
    // Goes down from the top until a threshold is met. With 10, 50 and 200 for ranks 1 to 3, and
    // more for those above, a value of 60 fails at 3 and stops at 2. At 0 the loop ends without
    // asking for a threshold.
    int rank = kHighestRank;
    while (rank > 0 && value < config->GetValue(static_cast<AchievementRank>(rank))) --rank;
    return static_cast<AchievementRank>(rank);
}

AchievementRank AchievementManager::HasUnlocked(AchievementType type) const {
    const AchievementConfig* config = AchievementConfigManager::Instance().GetByType(type);
    if (!config) return AchievementRank::None;
    // A reward taken before its announcement counts as known too: taken 2 and seen 1 make rank 3
    // the next.
    const int known = std::max(Ranks().GetTakenRank(config->Id), Ranks().GetSeenRank(config->Id));
    // Beyond the top rank there is no threshold to ask for.
    if (known >= kHighestRank) return AchievementRank::None;
    const auto next = static_cast<AchievementRank>(known + 1);
    // Goes up one rank at a time, even when the value has already reached several.
    return config->GetValue(next) <= GetValue(type) ? next : AchievementRank::None;
}

AchievementType AchievementManager::HasUnlocked() const {
    auto type = AchievementType::Enemies_Killed;
    while (type != AchievementType::None && HasUnlocked(type) == AchievementRank::None) type = Next(type);
    return type;
}

bool AchievementManager::IsListed(AchievementType type) {
    return type != AchievementType::Upgrade_Hull || FeatureToggles::HasHull();
}

bool AchievementManager::HasUntakenAchievements() const {
    for (auto type = AchievementType::Enemies_Killed; type != AchievementType::None; type = Next(type)) {
        const AchievementConfig* config = AchievementConfigManager::Instance().GetByType(type);
        // The configuration is tested first, since its id is needed for the taken rank. Whether
        // the rank was seen makes no difference here.
        if (config && IsListed(type) && static_cast<int>(GetRank(type)) > Ranks().GetTakenRank(config->Id))
            return true;
    }
    return false;
}

}  // namespace velmora
