#pragma once

// Abilities that bring a gun of their own, on a child object. They end when the gun's firing script has
// ended.

#include "combat/abilities/Ability.h"
#include "combat/visuals/ParticleList.h"
#include "combat/weapons/FiringScript.h"
#include "combat/weapons/Weapon.h"
#include "core/BoostTypes.h"

namespace velmora {

class GunAbility : public Ability {
public:
    void Fields(engine::FieldList& f) { f.Required("Weapon", weapon); }

    void SetAbilityValue(double value) override { weapon->SetDPS(GetFinalAbilityValue(value)); }
    /// The damage per second.
    double GetFinalAbilityValue(double value) const override;
    double GetDefaultCritChance() const override { return weapon->GetDefaultCritChance(); }
    double GetDefaultCritFactor() const override { return weapon->GetDefaultCritFactor(); }
    void SetCritStats(double chance, double factor) override { weapon->SetCritStats(chance, factor); }

protected:
    void Begin() override;
    virtual BoostQueryType DamageQuery() const { return BoostQueryType::ProjectileAbilityDamage; }

    engine::Ref<Weapon> weapon;
    double factor = 1;
};

/// The menus show its damage without boosts, since they ask the template, where isPlayerWeapon is never set.
class PlainGunAbility : public GunAbility {
public:
    void Fields(engine::FieldList& f) { GunAbility::Fields(f), f("DPSFactor", factor); }
    double GetFinalAbilityValue(double value) const override;
    void OnCreate() override;

private:
    bool isPlayerWeapon = false;
};

class LaserWeaponAbility : public PlainGunAbility {
protected:
    BoostQueryType DamageQuery() const override { return BoostQueryType::LaserAbilityDamage; }
};

class ProjectileWeaponAbility : public PlainGunAbility {
public:
    void Fields(engine::FieldList& f) { PlainGunAbility::Fields(f), f(FIELDS(Type)); }

protected:
    BoostQueryType DamageQuery() const override;

private:
    WeaponType Type = WeaponType::Projectile;
};

/// Fires in a loop; boosts increase the number of rounds.
class Projectile_GattlingGun : public GunAbility {
public:
    void Fields(engine::FieldList& f);

protected:
    void Begin() override;

private:
    /// The gun's script counts its rounds in this variable and jumps back until the boosted LoopCount is
    /// reached.
    std::string LoopVariable;
    int32_t LoopCount = 10;
};

/// Adds particles around the gun. The healing is done by its shots: see MissileProjectile::IsVampire.
class Projectile_Vampire : public GunAbility {
public:
    void Fields(engine::FieldList& f);
    void onObjectReleased(engine::Object& released) override;

protected:
    void Begin() override;

private:
    ParticleList particles;
};

}  // namespace velmora
