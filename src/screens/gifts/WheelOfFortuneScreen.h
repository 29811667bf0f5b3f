#pragma once

// The wheel of fortune: one turn a day is free, further ones cost items. The reward is booked when the wheel
// starts to turn, and shown when it stops.

#include "core/ItemTypes.h"
#include "screens/gifts/WheelUI.h"
#include "ui/LocalizableText.h"
#include "ui/MenuScreen.h"
#include "ui/PremiumRewardConfig.h"

namespace velmora::ui {

class WheelOfFortuneScreen : public MenuScreen {
public:
    void Fields(engine::FieldList& f);
    void OnCreate() override;
    void Reset() override;
    void OnUpdate() override { UpdateTimer(); }
    void onObjectReleased(engine::Object& released) override;

private:
    void OnSpinButton();
    void OnSpinEnded();
    void OnFriendsButton();
    void UpdateTimer();
    int GetCostAmount() const;

    std::string Id;
    engine::Ref<LocalizableText> Timer;
    engine::Ref<TutorialAwareButton> SpinButton;
    engine::Ref<TutorialAwareButton> FriendsButton;  // friends send the items that a turn costs
    engine::Ref<engine::Object> SpinButtonFreeText, SpinButtonItemText;
    engine::Ref<WheelUI> Wheel;
    engine::Ref<engine::Text> CostLabel;
    ConsumableItemType CostItemType{};
    int CostItemAmount = 0;     // for the players of the first versions
    int CostItemAmount_v2 = 0;  // for all others

    std::shared_ptr<PremiumRewardConfig> won;  // until it is shown
};

}  // namespace velmora::ui
