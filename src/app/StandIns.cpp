#include "app/StandIns.h"

#include "core/lifecycle/Lifecycle.h"
#include "engine/Component.h"
#include "engine/Log.h"
#include "rules/GameContext.h"
#include "rules/OfflineEarnings.h"

namespace velmora::standins {

/// In the place of the screen that shows what the time away has earned.
class IdleRewardStandIn : public engine::Component {
public:
    void OnStart() override {
        if (OfflineEarnings::Take())
            GameContext::Instance().ClearPendingIdleReward();
        else
            engine::LogError("The earnings of the time away can't be booked.");
        Lifecycle::Instance().switchState(LifecycleState::Level);
    }
};

REGISTER_COMPONENT(IdleRewardStandIn);

}  // namespace velmora::standins
