/*
 * Plain enumerations that classify and measure improvements, numbered from zero in the order
 * listed. RecordWriter stores an enumeration as its number, so once such a value has been stored,
 * new names belong at the end.
 */
#pragma once

// What research can improve.

#include <cstdint>

namespace velmora {

/// Aliased as `TechtreeEntryConfig::ResearchCategory`. Its names are keys of the player's data.
enum class ResearchCategory : int32_t { OffenseResearch, DefenseResearch, LeadershipResearch };

enum class TechtreeValueType : int32_t { Percent, Seconds, Minutes, Count };

// None is zero, so a value-initialized modifier is None. MG_Damage is 3; a name inserted before it
// would make a stored 3 mean another modifier.
enum class TechTreeModifierType : int32_t {
    None,
    Missile_Damage,
    Missile_Crit_Chance,
    MG_Damage,
    Laserbeam_Cooldown,
    Missile_Crit_Damage,
    MG_Firerate,
    AutoTap_Duration,
    Elite_Boss_Damage,
    Hull,
    Projectile_Resistance,
    Explosion_Resistance,
    Laser_Resistance,
    Missile_Resistance,
    Elite_Boss_Resistance,
    Absorb_Capacity,
    Evasion_Chance,
    Upgrade_Cost_Reduction,
    Credit_Drop,
    HyperDrive_Duration,
    DoubleCredit_Duration,
    DoubleDamage_Duration,
    HelpFriend_Reward,
    Scrap_Chance_Reduction,
    Idle_Time,
    HyperDrive_Damage,
    Bomb_Damage,
    MG_Crit_Chance,
    MG_Crit_Damage,
    Gattling_Duration,
    Ion_Storm_Damage,
    Laser_Drones_Cooldown,
    Deflect_Duration,
    Deflect_Cooldown,
    Vampire_Blast,
    Nightmare_Pulse,
    Apocalypse_Canon,
    Bounty_Rush_Count,
    System_Overload,
    Dimension_Jump_Progress,
    Crystalization_Device,
    EMP_Shield,
    Defragmenter,
};

}  // namespace velmora
