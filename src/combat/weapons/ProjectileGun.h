#pragma once

// The base of all guns that fire shots: it creates a shot at the muzzle, and sets its damage and its target.

#include <memory>

#include "combat/weapons/Weapon.h"

namespace velmora {

class ProjectileGun : public Weapon {
public:
    void Fields(engine::FieldList& f) {
        Weapon::Fields(f);
        f("DefaultWeaponType", damageContext.DamageType);
        f(FIELDS(Projectile));
    }

    /// The kind of damage, which decides which of the player's resistances applies.
    WeaponType Type() const { return damageContext.DamageType; }
    void SetDamage(double ofOneShot) override { damage = ofOneShot; }
    void SetTarget(Destructible* target) override { nextTarget = target; }

protected:
    struct Shot {
        const std::shared_ptr<engine::Template>& projectile;
        const engine::Object& muzzle;  // a ParticleSystem on it is the muzzle flash
        engine::quat rotation;
        engine::vec3 firstWay;  // from the muzzle to where it turns to its target
        float speed;
        bool mayFindOthers;  // when its target is gone
    };
    /// An enemy's shot is skipped when it would exceed the level's limit for damage: see FireGate.
    void Fire(const Shot& shot);

    std::shared_ptr<engine::Template> Projectile;
    double damage = 0.01f;

private:
    Destructible* PickTarget();

    DamageContext damageContext{WeaponType::Projectile};
    engine::Ref<Destructible> nextTarget;
};

}  // namespace velmora
