#pragma once

// Drops a bomb on the player each time it is switched on. Only the newest one hurts.

#include "combat/weapons/BombVisualization.h"
#include "combat/weapons/Weapon.h"

namespace velmora {

class Boss_Bomb : public Weapon {
public:
    void Fields(engine::FieldList& f);

    void SetDamage(double newDamage) override { damage = newDamage; }
    void SetDPS(double dps) override { damage = dps; }
    /// A bomb that has been dropped plays on.
    void DeactivateWeapon() override {}
    void ActivateWeapon() override;

private:
    /// It goes on without doing harm.
    void LetGo();
    void OnDamage();

    std::shared_ptr<engine::Template> Visualization;
    std::shared_ptr<engine::Template> OnHitExplosion;
    double Factor = 30;  // one hit does the damage of so many seconds

    double damage = 0;  // a second
    DamageContext damageContext{WeaponType::Bomb};
    engine::Ref<BombVisualization> bombVisual;
};

}  // namespace velmora
