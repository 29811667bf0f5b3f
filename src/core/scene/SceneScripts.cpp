#include "core/scene/AnimationEventReceiver.h"
#include "core/scene/SelfDestruct.h"
#include "engine/World.h"

namespace velmora {

REGISTER_COMPONENT(AnimationEventReceiver);
REGISTER_COMPONENT(SelfDestruct);

void SelfDestruct::OnUpdate() {
    if (selfdestruct_in == 0) return;
    age += engine::World::Current().FrameTime();
    if (age >= selfdestruct_in) Owner().Destroy();
}

}  // namespace velmora
