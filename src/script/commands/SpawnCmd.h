#pragma once

// Takes an enemy, a boss or a chest out of its pool. It appears at the origin, where the player's ship is, so
// the next command has to set its position.

#include "core/assets/WeakReference.h"
#include "script/StateCmd.h"

namespace velmora::statemachine {

class SpawnCmd : public StateCmd<SpawnCmd, StateCmdType::Spawn, 3>, public IHasWeakReference {
public:
    void Fields(auto& f) {
        if (f.Version() >= 2) f(FIELDS(PrefabReference));
        if (f.Version() >= 3) f(FIELDS(ActivateWeapons));
    }
    void OnEnter() override;
    std::vector<AnyWeakReference> GetWeakReferences() const override { return {PrefabReference}; }

    WeakPrefetchableReference PrefabReference;
    bool ActivateWeapons = true;
};

}  // namespace velmora::statemachine
