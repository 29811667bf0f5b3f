#pragma once

// Buys for real money. The player waits before a curtain until the store has answered; then the goods are
// shown, or a word why there are none. A store that never answers doesn't hold the player for ever: what was
// paid comes later by itself, and is shown with the player's next tap.

#include "core/scene/OnlyOne.h"
#include "ui/OpenScreen.h"
#include "ui/PremiumRewardConfig.h"

namespace velmora {
class PremiumShopItemConfig;
enum class PurchaseFailureReason : int32_t;
}  // namespace velmora

namespace velmora::ui {

class PurchaseFailedConfig;

class Checkout : public OnlyOne<Checkout> {
public:
    static constexpr float kPatience = 60;  // seconds

    void Fields(engine::FieldList& f) { f.Required("PurchaseFailed", PurchaseFailed); }
    /// Calls back when the player has taken the goods, and never when there are none.
    void Buy(std::shared_ptr<const PremiumShopItemConfig> item, engine::Callback<> taken);
    void ShowPurchaseFailed(PurchaseFailureReason reason);

    void OnActivate() override;
    void OnUpdate() override;
    void OnDestroy() override;

private:
    void OnSucceeded(const PremiumShopItemConfig& item);
    void OnFailed(PurchaseFailureReason reason);
    void OnTap();
    /// False when nobody waits here any more.
    bool EndWaiting();
    static bool IsRoomForRewards();
    /// The cards of all that has come.
    static std::shared_ptr<PremiumRewardConfig> TakeDeliveries();

    ScreenReference<PurchaseFailedConfig> PurchaseFailed;

    std::shared_ptr<const PremiumShopItemConfig> awaited;
    engine::Callback<> whenTaken;
    float secondsWaited = 0;
    LifecycleState stateBeforeShop{};
};

}  // namespace velmora::ui
