#pragma once

// Starts another group in parallel to this script, such as a boss's escort. The script can wait for its end
// with WaitForSubCommandGroup.

#include "core/assets/WeakReference.h"
#include "script/StateCmd.h"

namespace velmora::statemachine {

class SpawnSubCommandGroupCmd
    : public StateCmd<SpawnSubCommandGroupCmd, StateCmdType::SpawnSubCommandGroup, 2>,
      public IHasWeakReference {
public:
    void Fields(auto& f) {
        f(FIELDS(DestroyChilds, Identifier));
        if (f.Version() >= 2) f(FIELDS(CommandGrpReference));
    }
    void OnEnter() override;
    std::string FindFault(const StateCmdList& script) const override;
    std::vector<AnyWeakReference> GetWeakReferences() const override { return {CommandGrpReference}; }

    bool DestroyChilds = false;  // the group ends when this script's object is destroyed
    std::string Identifier;
    WeakCommandGroupReference CommandGrpReference;
};

}  // namespace velmora::statemachine
