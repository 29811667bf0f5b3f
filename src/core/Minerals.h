#pragma once

// What research costs: three kinds of minerals, each as dust, shards and cores.

#include <array>

#include "core/ItemTypes.h"

namespace velmora {

/// All minerals: dust, then shards, then cores. Within each tier, the kinds are in the same order.
inline constexpr ConsumableItemType kMinerals[] = {
    ConsumableItemType::Radogen_Dust,  ConsumableItemType::Gradon_Dust,  ConsumableItemType::Berium_Dust,
    ConsumableItemType::Radogen_Shard, ConsumableItemType::Gradon_Shard, ConsumableItemType::Berium_Shard,
    ConsumableItemType::Radogen_Core,  ConsumableItemType::Gradon_Core,  ConsumableItemType::Berium_Core};

/// How much of an amount is radogen, gradon and berium. The same seed gives the same result, and the game's
/// random sequence isn't used.
std::array<int, 3> SplitMinerals(int amount, int seed);

}  // namespace velmora
