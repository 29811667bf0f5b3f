#include "app/StandIns.h"

#include "combat/ship/PlayerShipHelper.h"
#include "core/lifecycle/Lifecycle.h"
#include "core/scene/ScreenFader.h"
#include "core/time/TimeManager.h"
#include "engine/Component.h"
#include "engine/Log.h"
#include "rules/GameContext.h"
#include "rules/OfflineEarnings.h"
#include "rules/PromotionManager.h"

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

/// In the place of the sector.
class LevelStandIn : public engine::Component {
public:
    void OnStart() override {
        GameContext::Instance().ClearPendingIdleReward();
        PromotionManager::Instance().CheckActivePromotion();
        TimeManager::Instance().SetTimeFactor(1);  // a menu of the last scene may have stopped it
        PlayerShipHelper::EnsurePlayerShipAssets(engine::Callback<>::Of<&LevelStandIn::Launch>(this));
    }

private:
    void Launch() {
        PlayerShipHelper::CreatePlayerShip();
        ScreenFader::ToTransparent(0.5f);
    }
};

REGISTER_COMPONENT(IdleRewardStandIn);
REGISTER_COMPONENT(LevelStandIn);

}  // namespace velmora::standins
