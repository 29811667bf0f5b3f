#pragma once

// An effect such as an explosion or a hit: it plays one sound, and returns to its pool when its last particle
// is gone.

#include "combat/visuals/ParticleList.h"
#include "core/pools/Prefetchable.h"
#include "engine/audio/AudioSource.h"

namespace velmora {

class SelfReleasingEffect : public engine::Component {
public:
    using Needs = engine::AudioSource;

    void Fields(engine::FieldList& f) { f(FIELDS(Sounds, Apart)); }

    std::vector<std::shared_ptr<engine::AudioClip>> Sounds;  // one is chosen at random
    float Apart = 0;                                         // minimum seconds between two sounds

    void OnCreate() override;
    void OnActivate() override;
    void OnUpdate() override;

private:
    ParticleList particles;  // on its object and its children
};

}  // namespace velmora
