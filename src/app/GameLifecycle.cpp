#include "app/GameLifecycle.h"

#include <utility>

#include "core/Phase.h"
#include "engine/Application.h"

namespace velmora {

REGISTER_COMPONENT(GameLifecycle, Phase::Lifecycle);

void GameLifecycle::OnCreate() {
    SingleComponent::OnCreate();
    if (Owner().IsDestroyed()) return;
    engine::Application::Current().PauseChanged.Add<&GameLifecycle::OnApplicationPause>(this);
}

void GameLifecycle::OnUpdate() {
    // Callbacks that are added meanwhile are called in the frame after this.
    for (const auto& callback : std::exchange(nextFrameCallbacks, {})) callback();
}

}  // namespace velmora
