/*
 * Gives effects back to the object pool, one by one as they reach the Destroy state or all at once
 * in whatever state they are.
 */
#include "screens/rewards/FadingFX.h"

#include <utility>

#include "core/pools/PooledObjectManager.h"

namespace velmora::ui {

bool FadingFX::ReleaseEnded() {
    return std::erase_if(waiting, [](const engine::Ref<LoopingFX>& fx) {
               // An empty reference is dropped as well, and counts as removed.
               if (fx && fx->State() != LoopingFXState::Destroy) return false;
               if (fx) PooledObjectManager::Instance().ReleaseObject(fx->Owner());
               return true;
           }) > 0;
}

void FadingFX::ReleaseAll() {
    for (const auto& fx : std::exchange(waiting, {}))
        if (fx) PooledObjectManager::Instance().ReleaseObject(fx->Owner());
}

}  // namespace velmora::ui
