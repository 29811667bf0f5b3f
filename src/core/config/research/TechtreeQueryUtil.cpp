/*
 * Translates a query for a game value into the kind of research that improves it. It is a single
 * switch without state: the result depends on the argument alone, and neither the player's levels
 * nor the amount of the improvement is looked up here.
 */
#include "core/config/research/TechtreeQueryUtil.h"

namespace velmora {

// The result is of the same type as TechtreeEntryConfig::Type, by which a matching entry can be
// found; GetLevelValue of that entry then gives the amount.
TechTreeModifierType TechtreeQueryUtil::Resolve(BoostQueryType query) {
    using Query = BoostQueryType;
    using Modifier = TechTreeModifierType;
    switch (query) {
        case Query::MissileDamage:
            return Modifier::Missile_Damage;
        case Query::MachineGunSpeed:
            return Modifier::MG_Firerate;
        case Query::MachineGunDamage:
            return Modifier::MG_Damage;
        case Query::Hull:
            return Modifier::Hull;
        // Two queries share one modifier, so the same research answers both, and a modifier can't
        // be traced back to a single query.
        case Query::CreditsDropLevel:
        case Query::CreditsDrop:
            return Modifier::Credit_Drop;
        case Query::BombDamage:
            return Modifier::Bomb_Damage;
        case Query::HyperDriveTime:
            return Modifier::HyperDrive_Duration;
        case Query::MissileCritChance:
            return Modifier::Missile_Crit_Chance;
        // The factor of a critical hit belongs to the modifier named after its damage, while the
        // chance has one of its own. The machine gun's pair below is split in the same way.
        case Query::MissileCritFactor:
            return Modifier::Missile_Crit_Damage;
        case Query::LaserbeamCooldown:
            return Modifier::Laserbeam_Cooldown;
        case Query::AutoTapDuration:
            return Modifier::AutoTap_Duration;
        case Query::EliteBossDamage:
            return Modifier::Elite_Boss_Damage;
        case Query::MachineGunCritChance:
            return Modifier::MG_Crit_Chance;
        case Query::MachineGunCritFactor:
            return Modifier::MG_Crit_Damage;
        case Query::IonStormDamage:
            return Modifier::Ion_Storm_Damage;
        case Query::LaserDronesCooldown:
            return Modifier::Laser_Drones_Cooldown;
        case Query::GattlingGunDuration:
            return Modifier::Gattling_Duration;
        case Query::ProjectileResistance:
            return Modifier::Projectile_Resistance;
        case Query::ExplosionResistenace:
            return Modifier::Explosion_Resistance;
        case Query::LaserResistance:
            return Modifier::Laser_Resistance;
        case Query::MissileResistance:
            return Modifier::Missile_Resistance;
        case Query::EliteBossResistance:
            return Modifier::Elite_Boss_Resistance;
        case Query::Evasion:
            return Modifier::Evasion_Chance;
        case Query::AbsorbCapacity:
            return Modifier::Absorb_Capacity;
        case Query::DeflectDuration:
            return Modifier::Deflect_Duration;
        case Query::DeflectCooldown:
            return Modifier::Deflect_Cooldown;
        // The query names a cost, the modifier a reduction of it. The result doesn't tell in which
        // direction the value is applied; the same goes for ScrapProbability below.
        case Query::UpgradeCost:
            return Modifier::Upgrade_Cost_Reduction;
        case Query::DoubleCreditTime:
            return Modifier::DoubleCredit_Duration;
        case Query::DoubleDamageTime:
            return Modifier::DoubleDamage_Duration;
        case Query::OfflineProgressionTime:
            return Modifier::Idle_Time;
        case Query::HyperDriveDamage:
            return Modifier::HyperDrive_Damage;
        case Query::BountyRushCount:
            return Modifier::Bounty_Rush_Count;
        case Query::ScrapProbability:
            return Modifier::Scrap_Chance_Reduction;
        // A new query without a case of its own ends up here, and with a default compilers usually
        // don't warn about it. None is also the Type of an entry that sets none, so test for it
        // before searching entries by the result.
        default:
            return Modifier::None;
    }
}

}  // namespace velmora
