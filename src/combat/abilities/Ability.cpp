#include "combat/abilities/Ability.h"

#include <utility>

#include "combat/abilities/AbilityManager.h"
#include "core/pools/PooledObjectManager.h"

namespace velmora {

void Ability::Activate(engine::Callback<> completed) {
    completionCallback = std::move(completed);
    Begin();
}

void Ability::Reset() {
    completionCallback = nullptr;
    Listen<&Ability::ReturnToPool>(AbilityManager::Instance().Reset);
}

void Ability::onObjectReleased(engine::Object& released) {
    completionCallback = nullptr;
    crit.ClearOverride();
    if (&released != &Owner()) ReturnToPool();
}

void Ability::Complete() { std::exchange(completionCallback, {})(); }

void Ability::ReturnToPool() { PooledObjectManager::Instance().ReleaseObject(Owner()); }

}  // namespace velmora
