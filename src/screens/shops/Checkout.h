#pragma once

// Handles purchases for real money. The loading canvas covers the screen until the store has answered; then
// the goods are shown, or the reason why there are none. If the store doesn't answer in time, the player can
// go on: a paid purchase is delivered later, and shown at the player's next tap.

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

    void Fields(engine::FieldList& f) { f.Required(FIELDS(PurchaseFailed)); }
    /// Calls back when the player has taken the goods; never when the purchase fails or is delivered late.
    void Buy(std::shared_ptr<const PremiumShopItemConfig> item, engine::Callback<> taken);
    void ShowPurchaseFailed(PurchaseFailureReason reason);

    void OnActivate() override;
    void OnUpdate() override;
    void OnDestroy() override;

private:
    void OnSucceeded(const PremiumShopItemConfig& item);
    void OnFailed(PurchaseFailureReason reason);
    void OnTap();
    /// Hides the loading canvas. False when the player no longer waits here for a purchase.
    bool EndWaiting();
    static bool IsRoomForRewards();
    /// The cards for all deliveries that have arrived.
    static std::shared_ptr<PremiumRewardConfig> TakeDeliveries();

    ScreenReference<PurchaseFailedConfig> PurchaseFailed;

    std::shared_ptr<const PremiumShopItemConfig> awaited;
    engine::Callback<> whenTaken;
    float secondsWaited = 0;
    LifecycleState stateBeforeShop{};
};

}  // namespace velmora::ui
