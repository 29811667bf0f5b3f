/*
 * Changes scenes by way of an empty one. LeadTo stores the name of the target in the
 * InterSceneContext and loads "clearScene", whose OnStart drops the last events, unloads unused
 * assets and then goes on to the stored target.
 */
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
    // A stored state takes precedence over a stored scene. With neither, nothing is loaded, which
    // is how Lifecycle can cancel a change of scene by clearing the stored name.
    if (context.Has(SceneKeys::ClearSceneNextState)) {
        Lifecycle::Instance().switchState(context.Take<LifecycleState>(SceneKeys::ClearSceneNextState));
    } else if (context.Has(SceneKeys::ClearSceneNextScene)) {
        engine::World::Current().LoadScene(context.Take<std::string>(SceneKeys::ClearSceneNextScene));
    }
}

}  // namespace velmora::util
