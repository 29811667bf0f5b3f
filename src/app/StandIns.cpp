#include "app/StandIns.h"

#include "core/lifecycle/Lifecycle.h"
#include "core/scene/ScreenFader.h"
#include "engine/Component.h"
#include "rules/GameContext.h"

namespace velmora::standins {

/// In the place of the screen that pays for the time away.
class IdleRewardStandIn : public engine::Component {
public:
    void OnStart() override { Lifecycle::Instance().switchState(LifecycleState::Level); }
};

/// In the place of the sector.
class LevelStandIn : public engine::Component {
public:
    void OnStart() override {
        GameContext::Instance().ClearPendingIdleReward();
        ScreenFader::ToTransparent(0.5f);
    }
};

REGISTER_COMPONENT(IdleRewardStandIn);
REGISTER_COMPONENT(LevelStandIn);

}  // namespace velmora::standins
