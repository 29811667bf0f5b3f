/*
 * Reads the ship's state on demand and combines it with configuration and boosts. Levels, parts,
 * colours and the fragments of a single part first look for a friend's override through
 * OwnShip::Instead and otherwise come from LiveShip. GetLevel is the base for values, costs and
 * damage, FittedPart the base for part ids and part boosts. CurrentDPS alone keeps its result, so
 * whatever changes a level, a part or a boost must also lead to SetDpsDirty.
 */
#include "rules/ShipManager.h"

#include <cmath>

#include "actions/Notifications.h"
#include "core/config/ship/PlayerShipConfig.h"
#include "core/config/ship/PlayerShipPropertyConfig.h"
#include "core/config/ship/ShipPartConfig.h"
#include "engine/Numbers.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/ShipData.h"
#include "rules/BoostHelper.h"
#include "rules/BoostManager.h"
#include "rules/GameContext.h"
#include "rules/GameProgressManager.h"
#include "rules/OwnShip.h"
#include "rules/PlayerShipConfigManager.h"
#include "rules/ShipPartManager.h"

namespace velmora {

namespace {

const transaction::db::ShipData& LiveShip() {
    return transaction::TransactionDBManager::Instance().ShipData();
}

/// Which boosts act on the property.
BoostQueryType QueryOf(ShipPropertyType type) {
    switch (type) {
        case ShipPropertyType::MachineGun:
            return BoostQueryType::MachineGunDamage;
        case ShipPropertyType::Abilities:
            return BoostQueryType::AbilityValue;
        case ShipPropertyType::Missile:
            return BoostQueryType::MissileDamage;
        case ShipPropertyType::Hull:
            return BoostQueryType::Hull;
    }
    return BoostQueryType{-1};  // nothing boosts any other
}

}  // namespace

// From here on, DpsDirty drops the cached damage, and upgrades are passed on to this class's own
// event.
ShipManager::ShipManager() {
    Notifications& notifications = Notify();
    notifications.DpsDirty.Add<&ShipManager::SetDpsDirty>(this);
    notifications.ShipPropertyUpgraded.Add<&ShipManager::NotifyShipPropertyUpgraded>(this);
}

ShipManager::~ShipManager() = default;

engine::Routine ShipManager::InitCo() {
    playerShipConfig = engine::Assets::Load<PlayerShipConfig>("Config/PlayerShips/Zuzavoz");
    co_await engine::EndOfFrame{};
    BoostManager::Instance().BoostsUpdated.AddOnce<&ShipManager::SetDpsDirty>(this);
}

void ShipManager::NotifyShipFragmentsChanged() {
    // The cache is dropped before the events go out, so a listener that asks for CurrentDPS gets a
    // new value.
    SetDpsDirty();
    ShipBoostChanged();
    ShipFragmentsChanged();
}

// Properties

int ShipManager::GetLevel(ShipPropertyType type) const {
    const int* friends = OwnShip::Instead(overwrittenShipPropertyValues, type);
    // The hull has no level of its own while its feature is off, or when a friend's override for
    // it is 1 or less. It then gets the average of the other three, rounded up: 10, 11 and 11 make
    // 32 / 3, so 11. The inner calls ask for other types and so can't recurse again.
    if (type == ShipPropertyType::Hull && (!FeatureToggles::HasHull() || (friends && *friends <= 1))) {
        const double others = static_cast<double>(GetLevel(ShipPropertyType::Abilities)) +
                              GetLevel(ShipPropertyType::MachineGun) + GetLevel(ShipPropertyType::Missile);
        return engine::ToInteger<int>(std::ceil(static_cast<float>(others) / 3));
    }
    return friends ? *friends : LiveShip().upgrades.GetLevel(type);
}

double ShipManager::GetShipPropertyValue(ShipPropertyType type) const {
    return PlayerShipConfigManager::Instance().GetValue(type, GetLevel(type));
}

double ShipManager::GetBoostedPropertyValue(ShipPropertyType type) const {
    // The boost is laid on the finished value, not on the level.
    return BoostHelper::CalculateBoostedValue(GetShipPropertyValue(type), QueryOf(type));
}

bool ShipManager::IsShipPropertyUnlocked(ShipPropertyType type) const {
    const PlayerShipPropertyConfig* config =
        PlayerShipConfigManager::Instance().GetPropertyConfigByType(type);
    // A property without configuration counts as locked, and so does one at level 0, however far
    // the player has come.
    return config && GetLevel(type) > 0 &&
           GameProgressManager::Instance().HighestSector() >= config->UnlockSector;
}

double ShipManager::GetShipPropertyUpgradeIncrease(ShipPropertyType type, int levels) const {
    const PlayerShipConfigManager& configs = PlayerShipConfigManager::Instance();
    const int level = GetLevel(type);
    // The difference of two plain values, before boosts. From level 5 with 3 levels it is the
    // value at 8 minus the value at 5.
    return configs.GetValue(type, level + levels) - configs.GetValue(type, level);
}

double ShipManager::GetShipPropertyUpgradeCost(ShipPropertyType type, int levels) const {
    const PlayerShipConfigManager& configs = PlayerShipConfigManager::Instance();
    const int level = GetLevel(type);
    double sum = 0;
    // The cost stored at a level is the price of leaving it: from level 5, three levels cost the
    // entries of 5, 6 and 7. The boost is applied once, to the sum. With 0 levels the sum stays 0.
    for (int i = 0; i < levels; ++i) sum += configs.GetCost(type, level + i);
    return BoostHelper::CalculateBoostedValue(sum, BoostQueryType::UpgradeCost);
}

double ShipManager::GetShipPropertyUpgradeCost(int levels) const {
    double sum = 0;
    for (const auto type : {ShipPropertyType::MachineGun, ShipPropertyType::Missile, ShipPropertyType::Hull,
                            ShipPropertyType::Abilities})
        sum += GetShipPropertyUpgradeCost(type, levels);
    return sum;
}

// Adds up the level costs in one pass instead of asking for the full price of each possible
// number, which would sum from the start every time. The result is then corrected against
// GetShipPropertyUpgradeCost, so it agrees with the price that function gives.
int ShipManager::GetAffordableLevels(ShipPropertyType type, double credits) const {
    constexpr int most = 10'000;  // or levels that cost nothing would make this loop endless
    const PlayerShipConfigManager& configs = PlayerShipConfigManager::Instance();
    // The boosted price of 1 serves as a factor for any sum, which saves a boost calculation per
    // level.
    const double factor = BoostHelper::CalculateBoostedValue(1, BoostQueryType::UpgradeCost);
    const int level = GetLevel(type);
    int levels = 0;
    double sum = configs.GetCost(type, level);
    // Here sum is the price of one level more than levels counts. With costs of 10, 11 and 12, a
    // factor of 1 and 25 credits, it goes 10, 21, 33 and stops at 2 levels.
    while (levels < most && sum * factor <= credits) {
        ++levels;
        sum += configs.GetCost(type, level + levels);
    }
    // The sum may differ from the exact price in its last digit.
    while (levels > 0 && GetShipPropertyUpgradeCost(type, levels) > credits) --levels;
    while (levels < most && GetShipPropertyUpgradeCost(type, levels + 1) <= credits) ++levels;
    return levels;
}

double ShipManager::GetShipPropertyBoost(ShipPropertyType type, bool permanentOnly) const {
    return BoostManager::Instance().GetBoostedValue(QueryOf(type), permanentOnly);
}

ShipLevelData ShipManager::GetLevelTrackingData() const {
    return {.mg = GetLevel(ShipPropertyType::MachineGun),
            .missile = GetLevel(ShipPropertyType::Missile),
            .shield = GetLevel(ShipPropertyType::Hull),
            .ability = GetLevel(ShipPropertyType::Abilities)};
}

double ShipManager::CurrentDPS() const {
    if (!dpsDirty) return dps;
    constexpr double missilesPerSecond = 8;
    // Example: a boosted machine gun value of 100 and a missile value of 10 give 100 + 8 * 10 =
    // 180. Abilities and hull add nothing.
    dps = GetBoostedPropertyValue(ShipPropertyType::MachineGun) +
          missilesPerSecond * GetBoostedPropertyValue(ShipPropertyType::Missile);
    dpsDirty = false;
    return dps;
}

// Parts and colours

const ShipPartConfig* ShipManager::FittedPart(ShipPartType type) const {
    const ShipPartManager& catalogue = ShipPartManager::Instance();
    const std::string* id = OwnShip::Instead(overwrittenShipParts, type);
    if (!id) id = LiveShip().config.GetAssignedPart(type);
    // The standard part also replaces one that is no longer in the game.
    const ShipPartConfig* part = id ? catalogue.GetById(*id) : nullptr;
    return part ? part : catalogue.GetDefaultPart(type);
}

const std::string& ShipManager::GetAssignedShipPart(ShipPartType type) const {
    // Being static, it outlives the call, which the returned reference needs.
    static const std::string none;  // before the parts are loaded
    const ShipPartConfig* part = FittedPart(type);
    return part ? part->Id : none;
}

ShipColorStyle ShipManager::GetAssignedColorStyle(ShipPartType type) const {
    const ShipColorStyle* friends = OwnShip::Instead(overwrittenShipStyles, type);
    return friends ? *friends : LiveShip().config.GetAssignedStyle(type);
}

// The total ignores a friend's overrides, unlike the count for a single part below.
int ShipManager::CollectedFragments() const { return LiveShip().fragments.Count(); }

int ShipManager::GetCollectedFragments(const std::string& partId) const {
    const int* friends = OwnShip::Instead(overwrittenFragments, partId);
    return friends ? *friends : LiveShip().fragments.GetCount(partId);
}

bool ShipManager::HasSeenShipPart(const std::string& partId, int tier) const {
    return LiveShip().markers.HasSeenShipPart(partId, tier);
}

bool ShipManager::HasSeenAbility(const std::string& abilityId) const {
    return LiveShip().markers.HasSeenTech(abilityId);
}

// Adds up what each fitted part gives for its number of fragments. While a friend's ship is shown,
// both the part and its fragments are the friend's, as FittedPart and GetCollectedFragments look
// for overrides. Places without a part add nothing.
double ShipManager::GetShipBoostMultiplicator(BoostQueryType query) const {
    double sum = 0;
    for (const ShipPartType type : kExchangeableParts)
        if (const ShipPartConfig* part = FittedPart(type))
            sum += part->Modifier.GetBoostValue(query, GetCollectedFragments(part->Id));
    return sum;
}

double ShipManager::CalculateShipPartBoost(double origin, BoostQueryType query) const {
    return BoostHelper::applyModifier(origin, query, GetShipBoostMultiplicator(query));
}

// Levels and fragments have their own clear functions, so ending a friend's ship takes all three.
void ShipManager::ClearOverriddenShipParts() {
    overwrittenShipParts.Clear();
    overwrittenShipStyles.Clear();
}

}  // namespace velmora
