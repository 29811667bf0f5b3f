#include "combat/abilities/Ability.h"

#include <utility>

#include "core/pools/PooledObjectManager.h"

namespace velmora {

engine::Event<>& Ability::AllReset() {
    static engine::Event<> event;
    return event;
}

void Ability::Activate(engine::Callback<> completed) {
    completionCallback = std::move(completed);
    Begin();
}

void Ability::Reset() {
    completionCallback = nullptr;
    Listen<&Ability::ReturnToPool>(AllReset());
}

void Ability::onObjectReleased(engine::Object& released) {
    completionCallback = nullptr;
    crit.ClearOverride();
    if (&released != &Owner()) ReturnToPool();
}

void Ability::Complete() { std::exchange(completionCallback, {})(); }

void Ability::ReturnToPool() { PooledObjectManager::Instance().ReleaseObject(Owner()); }

}  // namespace velmora
