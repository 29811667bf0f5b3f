#include "ui/Decorations.h"

#include "core/Phase.h"
#include "core/pools/PooledObjectManager.h"
#include "core/time/TimeManager.h"

namespace velmora {

REGISTER_COMPONENT(RotatingUI, Phase::Interface);
REGISTER_COMPONENT(ParallaxScroller, Phase::Interface);
REGISTER_COMPONENT(SelfReleasingAnimation, Phase::Interface);
REGISTER_COMPONENT(ImageReference, Phase::Interface);

void RotatingUI::OnUpdate() {
    const float time = UseTimeManager ? TimeManager::DeltaTime() : engine::World::Current().FrameTime();
    if (time > 0) Owner().SetLocalRotation(Owner().LocalRotation() * engine::FromEuler(Rotation * time));
}

void ParallaxScroller::OnUpdate() {
    if (!Reference) return;
    const engine::vec3 leader = Reference->Position();
    Owner().SetPosition({leader.x, leader.y * Factor, leader.z});
}

void SelfReleasingAnimation::OnUpdate() {
    const auto* animation = Get<engine::Animation>();
    if (!animation || !animation->IsPlaying()) PooledObjectManager::Instance().ReleaseObject(Owner());
}

void ImageReference::OnUpdate() {
    if (Reference) Get<engine::Image>()->SetSprite(Reference->GetSprite());
}

}  // namespace velmora
