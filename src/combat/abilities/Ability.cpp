/*
 * Keeps the callback given to Activate until the ability ends and empties the member before
 * calling it, so one activation reports its end at most once. End and Complete report it; a
 * release from outside drops it silently. Subclasses start in Begin and hit enemies through
 * Strike.
 */
#include "combat/abilities/Ability.h"

#include <utility>

#include "combat/abilities/AbilityManager.h"
#include "combat/enemies/Enemy.h"
#include "core/pools/PooledObjectManager.h"

namespace velmora {

void Ability::Activate(engine::Callback<> completed) {
    completionCallback = std::move(completed);
    Begin();
}

void Ability::Reset() {
    completionCallback = nullptr;
    if (EndsWithAllOthers()) Listen<&Ability::ReturnToPool>(AbilityManager::Instance().Reset);
}

void Ability::onObjectReleased(engine::Object& released) {
    completionCallback = nullptr;
    crit.ClearOverride();
    // When its own object is released, the ability is already on its way to the pool; a second
    // return is needed only if another object, such as the ship, was released.
    if (&released != &Owner()) ReturnToPool();
}

void Ability::Complete() { std::exchange(completionCallback, {})(); }

void Ability::End() {
    // Taken out before ReturnToPool, because the release clears completionCallback and the end
    // would go unreported.
    const engine::Callback<> completed = std::exchange(completionCallback, {});
    ReturnToPool();
    completed();
}

void Ability::ReturnToPool() { PooledObjectManager::Instance().ReleaseObject(Owner()); }

void Ability::AttachToShip(const engine::vec3& offset) {
    if (!Destructible::Player) return;
    Owner().SetParent(&Destructible::Player->Owner());
    Owner().SetLocalPosition(offset);
    Owner().SetRotation({1, 0, 0, 0});
}

void Ability::Strike(Enemy& enemy, double damage, const DamageContext& context,
                     const std::shared_ptr<engine::Template>& explosion) const {
    if (explosion) PooledObjectManager::Instance().GetObject(explosion, enemy.Position());
    const CritStats::Hit hit = crit.Roll(damage);
    enemy.Destructible().AddDamage(hit.damage, context, false, hit.isCrit);
}

}  // namespace velmora
