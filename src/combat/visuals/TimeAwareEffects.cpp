/*
 * Passes the speed of game time to an animation, an animator or a particle system in each update,
 * with one component for each kind. Their common base decides on creation, by the object's layer,
 * whether the factor for enemies or the general one applies; a later change of layer has no
 * effect.
 */
#include "combat/visuals/TimeAwareEffects.h"

#include "core/scene/LayerUtil.h"
#include "core/time/TimeManager.h"

namespace velmora {

REGISTER_COMPONENT(TimeManagerAwareAnimation);
REGISTER_COMPONENT(TimeManagerAwareAnimator);
REGISTER_COMPONENT(TimeManagerAwareParticles);

void TimeManagerAware::OnCreate() { isNPCLayer = util::LayerUtil::IsEnemy(Owner()); }

float TimeManagerAware::TimeFactor() const {
    const TimeManager& time = TimeManager::Instance();
    return isNPCLayer ? time.NonPlayerTimeFactor() : time.TimeFactor();
}

void TimeManagerAwareAnimation::OnCreate() {
    // Without this call isNPCLayer would stay false, and enemies would follow the general factor.
    TimeManagerAware::OnCreate();
    if (!AnimationComp) AnimationComp = Get<engine::Animation>();
    for (const auto& clip : Clips)
        if (clip) clipNames.push_back(clip->Name());
}

void TimeManagerAwareAnimation::OnUpdate() {
    if (!AnimationComp || !AnimationComp->IsPlaying()) return;
    // Speed is set clip by clip, so a clip missing from Clips is not slowed down.
    for (const std::string& clip : clipNames)
        if (AnimationComp->IsPlaying(clip)) AnimationComp->SetSpeed(clip, TimeFactor());
}

void TimeManagerAwareAnimator::OnUpdate() {
    if (auto* animator = Get<engine::Animator>()) animator->SetSpeed(TimeFactor());
}

void TimeManagerAwareAnimator::Reset() {
    if (auto* animator = Get<engine::Animator>()) animator->SetTrigger("init");
}

void TimeManagerAwareParticles::OnCreate() {
    TimeManagerAware::OnCreate();
    if (!particleComp) particleComp = Get<engine::ParticleSystem>();
}

void TimeManagerAwareParticles::OnUpdate() {
    if (particleComp) particleComp->PlaySpeed = TimeFactor();
}

}  // namespace velmora
