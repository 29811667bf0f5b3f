/*
 * Estimates what the player can reach in a given time and turns these estimates into goals for
 * objectives. Damage per second is the base: it gives the sectors and the enemies, the enemies
 * give the credits, and the credits give the upgrade levels. ObjectiveConfig's two value methods
 * are implemented here too, one for the present state and one for the goal. No estimate is stored;
 * the managers are read anew in each call.
 */
#include "rules/ProgressUtil.h"

#include <algorithm>
#include <optional>

#include "core/config/progress/ObjectiveConfig.h"
#include "engine/Numbers.h"
#include "engine/Platform.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/ShipData.h"
#include "rules/GameProgressManager.h"
#include "rules/OwnShip.h"
#include "rules/PlayerPower.h"
#include "rules/PlayerShipConfigManager.h"
#include "rules/SectorBalancing.h"
#include "rules/ShipManager.h"
#include "rules/WalletManager.h"

namespace velmora {

using balancing::SectorBalancing;
using transaction::TransactionDBManager;

double ProgressUtil::GetPowerFigure() {
    const TransactionDBManager& database = TransactionDBManager::Instance();
    return RoundedPower(PowerOf(database.Statistics().progress, database.ShipData().boosts));
}

double ProgressUtil::GetPlayerDPS() {
    constexpr double missilesPerSecond = 4;
    const ShipManager& ship = ShipManager::Instance();
    const auto damage = [&](ShipPropertyType weapon) {
        return ship.GetShipPropertyValue(weapon) * ship.GetShipPropertyBoost(weapon);
    };
    // A machine gun at 10 and missiles at 5, both with a boost of 1, give 10 + 5 * 4 = 30.
    return damage(ShipPropertyType::MachineGun) + damage(ShipPropertyType::Missile) * missilesPerSecond;
}

double ProgressUtil::GetSectorProgression(double seconds) {
    const GameProgressManager& progress = GameProgressManager::Instance();
    const SectorBalancing& sectors = SectorBalancing::Instance();
    // Limits the estimate to ten sectors past the highest one reached, which also bounds the loop
    // for a very strong ship.
    const int farthest = progress.HighestSector() + 10;
    const double dps = GetPlayerDPS();
    int sector = progress.CurrentSector();
    // The sector in which the time runs out counts as passed: from sector 7, with 60 seconds
    // needed per sector, 100 seconds give 9.
    for (; seconds > 0 && sector < farthest; ++sector)
        seconds -= sectors.GetEnemyHealth(sector) * sectors.GetEnemyCountForSector(sector) / dps;
    return std::min(sector, farthest);
}

double ProgressUtil::GetBossesInNextSectors(int sectors) {
    const int current = GameProgressManager::Instance().CurrentSector();
    int bosses = 0;
    // The current sector is included, so a boss still ahead in it counts.
    for (int i = 0; i < sectors; ++i) bosses += SectorBalancing::Instance().HasBoss(current + i);
    return std::max(1, bosses);
}

// The cap is drawn anew in each call, so equal arguments can give different goals once the
// uncapped estimate exceeds 5000. GetCreditsProgression and GetUpgradeProgression inherit this.
double ProgressUtil::GetEnemyProgression(double seconds) {
    // The most enemies that an objective asks for, however strong the ship is.
    const double most = engine::TheRandom().Int(5000, 10000);
    const int sector = GameProgressManager::Instance().CurrentSector();
    return std::min(most, GetPlayerDPS() * seconds / SectorBalancing::Instance().GetEnemyHealth(sector));
}

double ProgressUtil::GetCreditsProgression(double seconds) {
    const int sector = GameProgressManager::Instance().CurrentSector();
    return GetEnemyProgression(seconds) * SectorBalancing::Instance().GetEnemyCredits(sector);
}

double ProgressUtil::GetUpgradeProgression(double seconds, ShipPropertyType type) {
    constexpr int most = 10'000;  // or free levels would make this loop endless
    const int current = ShipManager::Instance().GetLevel(type);
    double budget = WalletManager::Instance().Credits() + GetCreditsProgression(seconds);
    int level = current;
    // The level that uses up the budget still counts: 750 credits at 100 per level give eight
    // levels. An unconfigured property costs infinity, so the loop stops after one step and the
    // minimum of five levels below applies.
    while (budget > 0 && level < current + most)
        budget -= PlayerShipConfigManager::Instance().GetCost(type, ++level);
    return std::max(level, current + 5);
}

// The goals of objectives

namespace {

// Without a value the objective isn't about upgrades, and the callers go on to their other cases.
std::optional<ShipPropertyType> UpgradedBy(ObjectiveType objective) {
    switch (objective) {
        case ObjectiveType::UpgradeShiled:
            return ShipPropertyType::Hull;
        case ObjectiveType::UpgradeMissile:
            return ShipPropertyType::Missile;
        case ObjectiveType::UpgradeMachinegun:
            return ShipPropertyType::MachineGun;
        case ObjectiveType::UpgradeAbility:
            return ShipPropertyType::Abilities;
        default:
            return std::nullopt;
    }
}

}  // namespace

double ObjectiveConfig::GetCurrentValue() const {
    const OwnShip own;
    if (Type == ObjectiveType::CompleteSectors) return GameProgressManager::Instance().CurrentSector();
    const auto property = UpgradedBy(Type);
    return property ? ShipManager::Instance().GetLevel(*property) : 0;
}

double ObjectiveConfig::GetNeededValue() const {
    const OwnShip own;
    if (FixedValue) return Values;
    // Values means minutes here, so 5 becomes 300 seconds; with FixedValue it is the goal itself.
    const double seconds = Values * 60;
    if (const auto property = UpgradedBy(Type))
        return ProgressUtil::GetUpgradeProgression(seconds, *property);
    switch (Type) {
        case ObjectiveType::CompleteSectors:
            return ProgressUtil::GetSectorProgression(seconds);
        case ObjectiveType::DefeatBosses:
            return ProgressUtil::GetBossesInNextSectors(
                engine::ToInteger<int>(ProgressUtil::GetSectorProgression(seconds)));
        case ObjectiveType::DefeatEnemies:
            return ProgressUtil::GetEnemyProgression(seconds);
        default:
            return 0;
    }
}

}  // namespace velmora
