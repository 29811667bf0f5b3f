#pragma once

// Waits until something is true: "WaitForCondition": "bossHealth < 0.5". Conditions about taps and other
// events count what happens from now on.

#include <optional>

#include "core/conditions/GameConditionList.h"
#include "script/StateCmd.h"

namespace velmora::statemachine {

class WaitForConditionCmd : public ContextCmd<WaitForConditionCmd, StateCmdType::WaitForCondition>,
                            public IHasWeakReference {
public:
    void Fields(auto& f) { f("Conditions", Conditions); }

    void OnEnter() override;
    void OnUpdate(float) override;
    void OnKill() override { StopWatching(); }
    std::vector<AnyWeakReference> GetWeakReferences() const override {
        return Conditions->GetWeakReferences();
    }

    std::shared_ptr<GameConditionList> Conditions = std::make_shared<GameConditionList>();

private:
    void StopWatching();

    /// What this run notices is its own: copies of the script wait at different times.
    std::optional<GameConditionList> watched;
};

}  // namespace velmora::statemachine
