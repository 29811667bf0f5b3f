#include "combat/projectiles/Trail.h"

#include <algorithm>

#include "core/Phase.h"
#include "core/pools/PooledObjectManager.h"
#include "core/time/TimeManager.h"

namespace velmora {

REGISTER_COMPONENT(Trail, Phase::Projectiles);

void Trail::OnCreate() { trailRenderer = Get<engine::TrailRenderer>(); }

void Trail::Reset() {
    trailRenderer->Clear();
    inactiveTimer = trailRenderer->Time;
}

void Trail::onObjectReleased(engine::Object&) { trailRenderer->Clear(); }

void Trail::StopSpawningParticles() {
    for (const auto& particles : Particles) particles->Stop();
}

void Trail::OnUpdate() {
    const engine::vec3 position = Owner().Position();
    if (position != lastPosition)
        inactiveTimer = trailRenderer->Time;
    else
        inactiveTimer -= TimeManager::DeltaTime();
    lastPosition = position;

    const bool isSparkling =
        std::any_of(Particles.begin(), Particles.end(), [](const auto& one) { return one->IsPlaying(); });
    if (!isSparkling && inactiveTimer < 0) PooledObjectManager::Instance().ReleaseObject(Owner());
}

}  // namespace velmora
