#pragma once

// The light behind a shot. It is an object of its own, since it fades only after the shot is gone; then it
// goes back to its pool by itself.

#include "combat/visuals/ParticleList.h"
#include "core/pools/Prefetchable.h"
#include "engine/graphics/TrailRenderer.h"

namespace velmora {

class Trail : public engine::Component, public IPoolingAware {
public:
    using Needs = engine::TrailRenderer;
    void Fields(engine::FieldList& f) { f("Particles", particles.all); }

    /// Called when the shot is gone.
    void StopSpawningParticles() { particles.Stop(); }

    void OnCreate() override;
    void OnUpdate() override;
    void Reset() override;
    void onObjectReleased(engine::Object& released) override;

private:
    ParticleList particles;
    engine::Ref<engine::TrailRenderer> trailRenderer;
    engine::vec3 lastPosition{0};
    float inactiveTimer = 0;  // seconds until the trail has faded completely
};

}  // namespace velmora
