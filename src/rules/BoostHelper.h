#pragma once

// Every number that the player can improve passes through here: damage, hull, credits, cooldowns, prices.
//
//     const double damage = BoostHelper::CalculateBoostedValue(base, BoostQueryType::MissileDamage);
//
// Five stages follow each other, and each is applied to the result of the one before:
//   1. permanent boosts, bought with dark matter
//   2. boosts of this fight: hyper drive, bounty rush
//   3. ship parts and research, added up and applied once
//   4. doublers that run for some time
//   5. doublers that were bought for good

#include "core/BoostTypes.h"

namespace velmora {

/// How a contribution acts on the value. Most of them scale it: 0.5 adds 50 %.
namespace BoostQueryTypeExtension {
/// It is added: seconds, chances, counts.
bool isAdditive(BoostQueryType query);
/// The sum from parts and research is the factor itself: 3 triples the value. 0 leaves it as it is.
bool isMultiplicative(BoostQueryType query);
}  // namespace BoostQueryTypeExtension

namespace BoostHelper {

double CalculateBoostedValue(double origin, BoostQueryType query);
/// Without stage 4, since the offline simulation itself takes into account when those doublers end, and
/// without stage 5, which applies only while the game is played.
double CalculateBoostedValueWithoutTemporaryBoosts(double origin, BoostQueryType query);
/// Stage 3 alone.
double applyModifier(double origin, BoostQueryType query, double factor);

}  // namespace BoostHelper
}  // namespace velmora
