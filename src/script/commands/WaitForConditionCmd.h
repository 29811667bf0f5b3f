#pragma once

// Waits until a condition holds: "WaitForCondition": "bossHealth < 0.5". Conditions about taps and other
// events only count those after the command was entered.

#include <optional>

#include "core/conditions/GameConditionList.h"
#include "script/StateCmd.h"

namespace velmora::statemachine {

class WaitForConditionCmd : public StateCmd<WaitForConditionCmd, StateCmdType::WaitForCondition>,
                            public IHasWeakReference {
public:
    void Fields(auto& f) { f(FIELDS(Conditions)); }

    void OnEnter() override;
    void OnUpdate(float) override;
    void OnKill() override { StopWatching(); }
    std::vector<AnyWeakReference> GetWeakReferences() const override {
        return Conditions->GetWeakReferences();
    }

    std::shared_ptr<GameConditionList> Conditions = std::make_shared<GameConditionList>();

private:
    void StopWatching();

    /// A copy of Conditions for this run, since copies of the script count events from different times on.
    std::optional<GameConditionList> watched;
};

}  // namespace velmora::statemachine
