#pragma once

// What can be boosted, and by what.
// The numbers are stored in the player's database and sent to the backend, so they never change.

#include <cstdint>

namespace velmora {

/// A permanent boost that dark matter buys, or one that lasts for a part of a fight.
enum class BoostType : int32_t {
    WeaponDamageInc,
    MissileDamageInc,
    MachineGunDamageInc = 3,
    AbilityValueInc,
    HullInc,
    CritChanceInc,
    CritDamageInc,
    DarkMatterDropInc = 13,
    CreditsDropInc,
    MachineGunSpeedInc = 16,
    BountyRushBoost = 18,
};

/// A boost that an item starts for some minutes. Aliased as `BoostManager::TemporaryBoostType`.
enum class TemporaryBoostType : int32_t { Credits_x2, MGDamage_x2, HyperDrive };

/// A boost out of a chest.
enum class InstantBoostType : int32_t { Credits, Diamonds, MGSpeed, MissileStorm, MGDamage, MissileDamage };

enum class InstantBoostRarity : int32_t { Silver, Gold };

/// A permanent doubler that the player buys once.
enum class PermanentPremiumBoostType : int32_t {
    None,
    CreditsDoubler,
    DamageDoubler,
    ChristmasEPDoubler2017,
};

/// The value that is to be boosted.
enum class BoostQueryType : int32_t {
    MissileDamage,
    MachineGunSpeed,
    MachineGunDamage,
    AbilityValue,
    Hull,
    CreditsDropLevel,
    DarkMatter,
    LaserAbilityDamage,
    Shield = 9,
    CreditsDrop,
    BombDamage,
    AutoTapMissileCount,
    MissileMultiplicator,
    CritChance,
    CritFactor,
    ProjectileAbilityDamage,
    HyperDriveTime,
    ChristmasEP2017,
    MissileCritChance,
    MissileCritFactor,
    LaserbeamCooldown,
    AutoTapDuration,
    EliteBossDamage,
    MachineGunCritChance,
    MachineGunCritFactor,
    IonStormDamage,
    LaserDronesCooldown,
    GattlingGunDuration,
    ProjectileResistance,
    ExplosionResistenace,
    LaserResistance,
    MissileResistance,
    EliteBossResistance,
    Evasion,
    AbsorbCapacity,
    DeflectDuration,
    DeflectCooldown,
    UpgradeCost,
    DoubleCreditTime,
    DoubleDamageTime,
    OfflineProgressionTime,
    HyperDriveDamage,
    BountyRushCount,
    ScrapProbability,
};

}  // namespace velmora
