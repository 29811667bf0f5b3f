#pragma once

// Abilities that are guns: they fire the script of a gun of their own and are over when it has run out. The
// gun stands on a child.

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
    /// The damage of a second.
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

/// The screens show its damage before boosts.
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
    void Fields(engine::FieldList& f) { PlainGunAbility::Fields(f), f("Type", Type); }

protected:
    BoostQueryType DamageQuery() const override;

private:
    WeaponType Type = WeaponType::Projectile;
};

/// Fires in a loop that boosts make longer.
class Projectile_GattlingGun : public GunAbility {
public:
    void Fields(engine::FieldList& f);

protected:
    void Begin() override;

private:
    /// The gun's script counts its rounds in this variable, and jumps back until there are enough.
    std::string LoopVariable;
    int32_t LoopCount = 10;
};

/// Has a light of its own. What its shots do for the ship is theirs.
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
