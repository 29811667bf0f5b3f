/*
 * Runs a base value through the stages, asking BoostManager for its boosts and adding the shares
 * of ShipManager and TechtreeManager in between. The shorter calculation ends after those shares,
 * and the full one continues from its result with the doublers. The kind of query decides whether
 * a share is added or scales.
 */
#include "rules/BoostHelper.h"

#include <algorithm>

#include "gamedb/model/Inventory.h"
#include "rules/BoostManager.h"
#include "rules/ShipManager.h"
#include "rules/TechtreeManager.h"

namespace velmora {

// A query missing here is scaled, so a new one for seconds or chances must be added.
bool BoostQueryTypeExtension::isAdditive(BoostQueryType query) {
    switch (query) {
        case BoostQueryType::AutoTapMissileCount:
        case BoostQueryType::CritChance:
        case BoostQueryType::CritFactor:
        case BoostQueryType::HyperDriveTime:
        case BoostQueryType::MissileCritChance:
        case BoostQueryType::MissileCritFactor:
        case BoostQueryType::LaserbeamCooldown:
        case BoostQueryType::AutoTapDuration:
        case BoostQueryType::MachineGunCritChance:
        case BoostQueryType::MachineGunCritFactor:
        case BoostQueryType::LaserDronesCooldown:
        case BoostQueryType::Evasion:
        case BoostQueryType::DeflectCooldown:
        case BoostQueryType::OfflineProgressionTime:
        case BoostQueryType::BountyRushCount:
        case BoostQueryType::ScrapProbability:
            return true;
        default:
            return false;
    }
}

bool BoostQueryTypeExtension::isMultiplicative(BoostQueryType query) {
    return query == BoostQueryType::MissileMultiplicator;
}

namespace {

double Bounded(double value, BoostQueryType query) {
    using enum BoostQueryType;
    // The limit is applied before the doublers of stages 4 and 5, which can still lift an income
    // above it.
    const bool isIncome = query == CreditsDrop || query == CreditsDropLevel || query == DarkMatter;
    return isIncome ? std::min(value, transaction::db::Currencies::kMostIncome) : value;
}

}  // namespace

double BoostHelper::CalculateBoostedValue(double origin, BoostQueryType query) {
    const BoostManager& boosts = BoostManager::Instance();
    double value = CalculateBoostedValueWithoutTemporaryBoosts(origin, query);
    value = boosts.CalculateTemporaryBoostsV2(value, query);
    return boosts.CalculatePremiumBoosts(value, query);
}

double BoostHelper::CalculateBoostedValueWithoutTemporaryBoosts(double origin, BoostQueryType query) {
    const BoostManager& boosts = BoostManager::Instance();
    double value = boosts.CalculatePermanentBoosts(origin, query);
    value = boosts.CalculateTemporaryBoosts(value, query);
    const double parts = ShipManager::Instance().GetShipBoostMultiplicator(query);
    const double research = TechtreeManager::Instance().GetBoostValue(query);
    // Summed first, so 0.5 from parts and 0.5 from research double the value instead of giving
    // 2.25 times.
    return Bounded(applyModifier(value, query, parts + research), query);
}

// With origin 10 and factor 0.2, an additive query gives 10.2, a multiplicative one 2, and the
// others 12.
double BoostHelper::applyModifier(double origin, BoostQueryType query, double factor) {
    if (BoostQueryTypeExtension::isAdditive(query)) return origin + factor;
    if (BoostQueryTypeExtension::isMultiplicative(query)) return factor == 0 ? origin : origin * factor;
    return origin * (1 + factor);
}

}  // namespace velmora
