/*
 * Counts down the renderer's fading time while the trail stands still, and starts again whenever
 * it moves. It is released once that time is over and its particles have ended.
 */
#include "combat/projectiles/Trail.h"

#include "core/Phase.h"
#include "core/pools/PooledObjectManager.h"
#include "core/time/TimeManager.h"

namespace velmora {

REGISTER_COMPONENT(Trail, Phase::Projectiles);

void Trail::OnCreate() { trailRenderer = Get<engine::TrailRenderer>(); }

void Trail::Reset() {
    // Otherwise a reused trail could draw a line from its last place.
    trailRenderer->Clear();
    inactiveTimer = trailRenderer->Time;
}

void Trail::onObjectReleased(engine::Object&) { trailRenderer->Clear(); }

void Trail::OnUpdate() {
    const engine::vec3 position = Owner().Position();
    if (position != lastPosition)
        inactiveTimer = trailRenderer->Time;
    else
        inactiveTimer -= TimeManager::DeltaTime();
    lastPosition = position;

    if (!particles.IsPlaying() && inactiveTimer < 0) PooledObjectManager::Instance().ReleaseObject(Owner());
}

}  // namespace velmora
