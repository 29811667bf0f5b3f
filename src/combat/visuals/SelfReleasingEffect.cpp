#include "combat/visuals/SelfReleasingEffect.h"

#include <algorithm>

#include "core/pools/PooledObjectManager.h"

namespace velmora {

REGISTER_COMPONENT(SelfReleasingEffect);

void SelfReleasingEffect::OnCreate() {
    Owner().ForEachInChildren<engine::ParticleSystem>(
        [&](engine::ParticleSystem& found) { particles.emplace_back(&found); });
}

void SelfReleasingEffect::OnActivate() { Get<engine::AudioSource>()->PlayOneOf(Sounds, Apart); }

void SelfReleasingEffect::OnUpdate() {
    const bool isPlaying = std::any_of(particles.begin(), particles.end(),
                                       [](const auto& each) { return each && each->IsPlaying(); });
    if (!isPlaying) PooledObjectManager::Instance().ReleaseObject(Owner());
}

}  // namespace velmora
