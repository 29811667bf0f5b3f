/*
 * Collects the particle systems of its object on creation, plays a sound at each activation, and
 * releases the object in the first update that finds none of them playing.
 */
#include "combat/visuals/SelfReleasingEffect.h"

#include "core/pools/PooledObjectManager.h"

namespace velmora {

REGISTER_COMPONENT(SelfReleasingEffect);

void SelfReleasingEffect::OnCreate() {
    Owner().ForEachInChildren<engine::ParticleSystem>(
        [&](engine::ParticleSystem& found) { particles.all.emplace_back(&found); });
}

void SelfReleasingEffect::OnActivate() { Get<engine::AudioSource>()->PlayOneOf(Sounds, Apart); }

void SelfReleasingEffect::OnUpdate() {
    if (!particles.IsPlaying()) PooledObjectManager::Instance().ReleaseObject(Owner());
}

}  // namespace velmora
