/*
 * Takes a bomb from the pool at the gun's position and hits the player whenever that bomb raises
 * Damage. Listening ends with the bomb's own end or with the next drop.
 */
#include "combat/weapons/Boss_Bomb.h"

#include "core/Phase.h"
#include "core/pools/PooledObjectManager.h"

namespace velmora {

REGISTER_COMPONENT(Boss_Bomb, Phase::Ships);

void Boss_Bomb::Fields(engine::FieldList& f) {
    Weapon::Fields(f);
    f.Required(FIELDS(Visualization));
    f(FIELDS(OnHitExplosion, Factor));
}

void Boss_Bomb::ActivateWeapon() {
    damageContext.Aim(Owner());
    // Without this the previous bomb would keep its handlers, and its Ended would cut off the new
    // one.
    LetGo();
    bombVisual =
        PooledObjectManager::Instance().GetObject<BombVisualization>(Visualization, Owner().Position());
    if (!bombVisual) return;
    bombVisual->Damage.Add<&Boss_Bomb::OnDamage>(this);
    bombVisual->Ended.Add<&Boss_Bomb::LetGo>(this);
    bombVisual->Activate();
}

void Boss_Bomb::LetGo() {
    if (!bombVisual) return;
    bombVisual->Damage.Remove<&Boss_Bomb::OnDamage>(this);
    bombVisual->Ended.Remove<&Boss_Bomb::LetGo>(this);
    bombVisual = nullptr;
}

void Boss_Bomb::OnDamage() {
    const engine::Ref<Destructible> player = Destructible::Player;
    if (!player) return;
    const engine::vec3 place = player->Owner().Position();
    // After SetDPS(2), a Factor of 30 makes each hit do 60.
    player->AddDamage(damage * Factor, damageContext, false, false);
    if (OnHitExplosion) PooledObjectManager::Instance().GetObject(OnHitExplosion, place);
}

}  // namespace velmora
