#pragma once

// Every number that the player can improve passes through here: damage, hull, credits, cooldowns, prices.
//
//     const double damage = BoostHelper::CalculateBoostedValue(base, BoostQueryType::MissileDamage);
//
// Five stages follow each other, and each builds on what the one before made of the value:
//   1. permanent boosts, bought with dark matter
//   2. boosts of this fight: hyper drive, bounty rush
//   3. ship parts and research, added up and applied once
//   4. doublers that run for some time
//   5. doublers that were bought for good

#include "core/BoostTypes.h"

namespace velmora {

/// How a contribution acts on the value. Most of them scale it: 0.5 is half as much again.
namespace BoostQueryTypeExtension {
/// It is added: seconds, chances, counts.
bool isAdditive(BoostQueryType query);
/// That of parts and research is the factor itself: 3 makes three of one. Without any the value stays.
bool isMultiplicative(BoostQueryType query);
}  // namespace BoostQueryTypeExtension

namespace BoostHelper {

double CalculateBoostedValue(double origin, BoostQueryType query);
/// Without the doublers of stage 4, whose end the simulation of a time away knows, and those of stage 5,
/// which count only while somebody plays.
double CalculateBoostedValueWithoutTemporaryBoosts(double origin, BoostQueryType query);
/// Stage 3 alone.
double applyModifier(double origin, BoostQueryType query, double factor);

}  // namespace BoostHelper
}  // namespace velmora
