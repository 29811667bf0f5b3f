#pragma once

#include "core/ItemTypes.h"

namespace velmora {

/// All minerals: dust, then shards, then cores. Of each tier, the kinds stand in the same order.
inline constexpr ConsumableItemType kMinerals[] = {
    ConsumableItemType::Radogen_Dust,  ConsumableItemType::Gradon_Dust,  ConsumableItemType::Berium_Dust,
    ConsumableItemType::Radogen_Shard, ConsumableItemType::Gradon_Shard, ConsumableItemType::Berium_Shard,
    ConsumableItemType::Radogen_Core,  ConsumableItemType::Gradon_Core,  ConsumableItemType::Berium_Core};

}  // namespace velmora
