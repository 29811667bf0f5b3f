#include "core/lifecycle/ClearScene.h"

#include "core/assets/AssetCache.h"
#include "core/events/EventBus.h"
#include "core/lifecycle/Lifecycle.h"
#include "core/scene/InterSceneContext.h"
#include "engine/World.h"

namespace velmora::util {

REGISTER_COMPONENT(ClearScene);

void ClearScene::LeadTo(const std::string& scene) {
    InterSceneContext::Instance().Set(SceneKeys::ClearSceneNextScene, scene);
    engine::World::Current().LoadScene("clearScene");
}

void ClearScene::OnStart() {
    EventBus::Instance().ClearLastEvents();
    AssetCache::Instance().UnloadUnused();
    engine::Assets::Current().UnloadUnused();

    InterSceneContext& context = InterSceneContext::Instance();
    if (context.Has(SceneKeys::ClearSceneNextState)) {
        Lifecycle::Instance().switchState(context.Take<LifecycleState>(SceneKeys::ClearSceneNextState));
    } else if (context.Has(SceneKeys::ClearSceneNextScene)) {
        StartRoutine(GoTo(context.Take<std::string>(SceneKeys::ClearSceneNextScene)));
    }
}

engine::Routine ClearScene::GoTo(std::string scene) {
    const engine::SceneRequest request = engine::World::Current().LoadScene(scene);
    // When the new scene is loaded, this component is destroyed and its routine ends.
    while (!request.IsDone()) co_await engine::EndOfFrame{};
    if (request.Failed() && scene != "main") Lifecycle::Instance().ReturnToLevel();
}

}  // namespace velmora::util
