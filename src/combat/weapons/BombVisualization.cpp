/*
 * Runs a bomb from Activate to the end of its animation: OnUpdate adds up game time, calls Damage
 * as the delays are reached, then calls Ended and releases the object to its pool.
 */
#include "combat/weapons/BombVisualization.h"

#include <algorithm>

#include "core/Phase.h"
#include "core/pools/PooledObjectManager.h"
#include "core/time/TimeManager.h"
#include "engine/animation/Animation.h"

namespace velmora {

REGISTER_COMPONENT(BombVisualization, Phase::Ships);

void BombVisualization::Check(std::vector<std::string>& complaints) const {
    if (DamageDelay.empty()) complaints.push_back("\"DamageDelay\" must say when the bomb hurts");
    // OnUpdate walks the list with one index, so a time listed after a later one would be held up
    // by it.
    if (!std::ranges::is_sorted(DamageDelay)) complaints.push_back("\"DamageDelay\" must be in order");
}

void BombVisualization::Show(bool visible) {
    if (BombPlane) BombPlane->SetActive(visible);
}

void BombVisualization::Activate() {
    Show(true);
    if (auto* animation = Get<engine::Animation>()) animation->Play();
    active = true;
    elapsedTime = 0;
    // A pooled object still has the index of its last run, which would skip delays.
    damageIdx = 0;
}

void BombVisualization::OnUpdate() {
    Owner().SetRotation({1, 0, 0, 0});
    if (!active) return;
    elapsedTime += TimeManager::DeltaTime();
    // Handles one delay per update: if 0.1 and 0.2 have both passed, the second has to wait for
    // the next update.
    if (damageIdx < DamageDelay.size() && elapsedTime >= DamageDelay[damageIdx]) {
        ++damageIdx;
        Damage();
    }
    const auto* animation = Get<engine::Animation>();
    if (animation && animation->IsPlaying()) return;
    active = false;
    Ended();
    PooledObjectManager::Instance().ReleaseObject(Owner());
}

}  // namespace velmora
