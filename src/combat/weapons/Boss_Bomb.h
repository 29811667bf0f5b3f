#pragma once

// Drops a bomb on the player each time it is switched on. Only the newest bomb does damage.

#include "combat/weapons/BombVisualization.h"
#include "combat/weapons/Weapon.h"

namespace velmora {

class Boss_Bomb : public Weapon {
public:
    void Fields(engine::FieldList& f);

    void SetDamage(double newDamage) override { damage = newDamage; }
    void SetDPS(double dps) override { damage = dps; }
    /// Does nothing: a bomb that has been dropped still explodes.
    void DeactivateWeapon() override {}
    void ActivateWeapon() override;

private:
    /// Stops listening to the last bomb, which plays to its end without doing damage.
    void LetGo();
    void OnDamage();

    std::shared_ptr<engine::Template> Visualization;
    std::shared_ptr<engine::Template> OnHitExplosion;
    double Factor = 30;  // one hit does so many seconds' worth of damage

    double damage = 0;  // per second
    DamageContext damageContext{WeaponType::Bomb};
    engine::Ref<BombVisualization> bombVisual;
};

}  // namespace velmora
