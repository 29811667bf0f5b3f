/*
 * Spreads each blast over several frames. OnUpdate first hits one enemy from the queue, then
 * queues all enemies if the next delay has passed. The bomb ends when its blasts are used up, the
 * queue is empty and the effect, which subclasses supply, is over.
 */
#include "combat/abilities/Bomb.h"

#include <algorithm>

#include "combat/enemies/EnemyManager.h"
#include "core/time/TimeManager.h"
#include "rules/BoostHelper.h"

namespace velmora {

void Bomb::Fields(engine::FieldList& f) {
    Ability::Fields(f);
    f(FIELDS(DamageFactor, DamageDelay, OnHitExplosion));
}

void Bomb::Check(std::vector<std::string>& complaints) const {
    if (DamageDelay.empty()) complaints.push_back("\"DamageDelay\" must say when the bomb hits");
}

double Bomb::GetFinalAbilityValue(double value) const {
    return BoostHelper::CalculateBoostedValue(DamageFactor * value, BoostQueryType::BombDamage);
}

void Bomb::Begin() {
    damageContext = DamageContext::OfPlayer(DamageType());
    elapsedTime = 0;
    damageIdx = 0;
    killQueue.clear();
    PlayEffect();
}

void Bomb::OnUpdate() {
    if (!killQueue.empty()) HitNext();
    if (!IsActive()) return;  // the hit has ended the fight, which released the bomb
    if (damageIdx < DamageDelay.size()) {
        elapsedTime += TimeManager::DeltaTime();
        // The time isn't reset between blasts: delays of 0.5 and 1.2 seconds put them 0.7 seconds
        // apart. At most one blast is queued per frame.
        if (elapsedTime >= DamageDelay[damageIdx]) QueueEnemies();
    }
    if (IsEffectPlaying()) return;
    StopEffect();
    if (damageIdx >= DamageDelay.size() && killQueue.empty()) End();
}

void Bomb::HitNext() {
    // A copy, because erasing the entry would leave a reference dangling.
    const engine::Ref<Enemy> next = killQueue.front();
    killQueue.erase(killQueue.begin());
    if (next) Strike(*next, damage, damageContext, OnHitExplosion);
}

void Bomb::QueueEnemies() {
    ++damageIdx;
    // An enemy still waiting from the previous blast isn't added again and takes one hit for both.
    for (Enemy* enemy : EnemyManager::Instance().GetAll())
        if (std::ranges::find(killQueue, engine::Ref(enemy)) == killQueue.end())
            killQueue.emplace_back(enemy);
}

void Bomb::onObjectReleased(engine::Object& released) {
    StopEffect();
    Ability::onObjectReleased(released);
}

}  // namespace velmora
