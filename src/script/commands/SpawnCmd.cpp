/*
 * Takes an object from the pool and hands it to the run.
 */
#include "script/commands/SpawnCmd.h"

#include "core/assets/AssetCache.h"
#include "core/pools/PooledObjectManager.h"
#include "script/StateMachineContext.h"

namespace velmora::statemachine {

REGISTER_COMMAND(SpawnCmd);

void SpawnCmd::OnEnter() {
    engine::Object* object =
        PooledObjectManager::Instance().GetObject(AssetCache::Instance().GetObject(PrefabReference));
    // false lets CleanupObject return it to the pool. Without a new object, the run keeps its
    // previous one.
    if (object) context->SetGameObject(*object, false, ActivateWeapons);
    Finished();
}

}  // namespace velmora::statemachine
