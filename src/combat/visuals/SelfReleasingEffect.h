#pragma once

// An explosion, a hit, a flash of the fight: it is heard once, and goes back to its pool when its last
// particle is gone.

#include "combat/visuals/ParticleList.h"
#include "core/pools/Prefetchable.h"
#include "engine/audio/AudioSource.h"

namespace velmora {

class SelfReleasingEffect : public engine::Component {
public:
    using Needs = engine::AudioSource;

    void Fields(engine::FieldList& f) { f("Sounds", Sounds), f("Apart", Apart); }

    std::vector<std::shared_ptr<engine::AudioClip>> Sounds;  // one of them, by chance
    float Apart = 0;                                         // seconds between two that are heard

    void OnCreate() override;
    void OnActivate() override;
    void OnUpdate() override;

private:
    ParticleList particles;  // its own, and those below it
};

}  // namespace velmora
