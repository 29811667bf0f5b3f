#pragma once

// Money, items and energies: what a player can hold an amount of.
// The numbers are stored in the player's database and sent to the backend, so they never change.

#include <cstdint>

namespace velmora {

/// Aliased as `WalletManager::Currency`.
enum class Currency : int32_t { Credits, Crystals, DarkMatter };

/// Aliased as `WalletManager::ConsumableItemType`.
enum class ConsumableItemType : int32_t {
    Credits_x2_4h,
    MG_Damage_x2_4h,
    HyperDrive_120sec,
    RepairKit,
    BountyRush_x5,
    TimeWarp_24h,
    Credits_x2_20min,
    Credits_x2_12h,
    MG_Damage_x2_20min,
    MG_Damage_x2_12h,
    HyperDrive_4min,
    TimeWarp_4h,
    TimeWarp_12h,
    HyperDrive_30sec,
    None,
    ShipToken_Advanced,
    ShipToken_Ultimate,
    Scrap,
    Halloween_2017,
    Friend_Token,
    Christmas_2017,
    Christmas_2017_EP,
    Birthday_2018,
    Birthday_2018_EP,
    Halloween_reroll_2018,
    Halloween_reroll_2018_EP,
    Radogen_Dust,
    Radogen_Shard,
    Radogen_Core,
    Gradon_Dust,
    Gradon_Shard,
    Gradon_Core,
    Berium_Dust,
    Berium_Shard,
    Berium_Core,
    Techtree_Event_EP,
    Techtree_Event_Keys,
    StPatrick_2018,
    StPatrick_2018_EP,
    MineralKey_1,
    MineralKey_2,
    Supernova_Key,
    Supernova_EP,
    DarkMoon_Key,
    DarkMoon_EP,
    Milkyway_Key,
    Milkyway_EP,
    Regular_EP_Doubler,
    Singularity_Key,
    Singularity_EP,
};

/// An energy that refills over time. Aliased as `InventoryEnergy::EnergyTypes`.
enum class EnergyTypes : int32_t { EventEnergy, DailyEnergy };

}  // namespace velmora
