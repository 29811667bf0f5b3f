#include "combat/visuals/SelfReleasingEffect.h"

#include "core/pools/PooledObjectManager.h"
#include "engine/graphics/ParticleSystem.h"

namespace velmora {

REGISTER_COMPONENT(SelfReleasingEffect);

void SelfReleasingEffect::OnActivate() { Get<engine::AudioSource>()->PlayOneOf(Sounds, Apart); }

void SelfReleasingEffect::OnUpdate() {
    bool isPlaying = false;
    Owner().ForEachInChildren<engine::ParticleSystem>(
        [&](const engine::ParticleSystem& particles) { isPlaying |= particles.IsPlaying(); });
    if (!isPlaying) PooledObjectManager::Instance().ReleaseObject(Owner());
}

}  // namespace velmora
