#pragma once

// What guns have in common that fire shots: where a shot comes from, what it does, and whom it is for.

#include <memory>

#include "combat/weapons/Weapon.h"

namespace velmora {

class ProjectileGun : public Weapon {
public:
    void Fields(engine::FieldList& f) {
        Weapon::Fields(f);
        f("DefaultWeaponType", damageContext.DamageType);
        f("Projectile", Projectile);
    }

    /// How the damage is done, which decides what resists it.
    WeaponType Type() const { return damageContext.DamageType; }
    void SetDamage(double ofOneShot) override { damage = ofOneShot; }
    void SetTarget(Destructible* target) override { nextTarget = target; }

protected:
    struct Shot {
        const std::shared_ptr<engine::Template>& projectile;
        const engine::Object& muzzle;  // its own ParticleSystem is the flash
        engine::quat rotation;
        engine::vec3 firstWay;  // from the muzzle, before it turns to its target
        float speed;
        bool mayFindOthers;  // when its target goes
    };
    /// An enemy's shot is dropped when the level has no damage left for it.
    void Fire(const Shot& shot);

    std::shared_ptr<engine::Template> Projectile;
    double damage = 0.01f;

private:
    Destructible* PickTarget();

    DamageContext damageContext{WeaponType::Projectile};
    engine::Ref<Destructible> nextTarget;
};

}  // namespace velmora
