#pragma once

// The chest of an event. The event's keys open it repeatedly, each time for the event's next reward.

#include "screens/events/EventScreen.h"
#include "screens/rewards/MultiRewardFX.h"
#include "screens/rewards/ShownChest.h"
#include "ui/ItemCountUI.h"

namespace velmora::ui {

class RegularEventChestScreen : public EventScreen {
public:
    void Fields(engine::FieldList& f) {
        EventScreen::Fields(f);
        f.Required(FIELDS(TakeButton, NotEnoughKeys, RenderImage, MultiRewardFX));
        f(FIELDS(ShopButton, BalanceUI, Hint));
    }
    void Init(const ScreenConfigPtr& given) override;
    void OnCreate() override;
    void onObjectReleased(engine::Object& released) override;

private:
    /// Does nothing while the chest opens: the reward is already booked, but not yet shown.
    void Close() override {
        if (cachedReward.empty()) EventScreen::Close();
    }
    void updateUI();
    bool HasKeysFor(const EventReward& reward) const;
    void onTakeButton();
    void OnBoxChanged(ChristmasBox3D::BoxState state);
    void ShowReward();
    void OnShop();

    engine::Ref<TutorialAwareButton> TakeButton, ShopButton;
    engine::Ref<ItemCountUI> BalanceUI;
    engine::Ref<Highlight> NotEnoughKeys;
    engine::Ref<CameraImage> RenderImage;
    engine::Ref<engine::Object> Hint;  // tells the player what to do; hidden while a reward is shown
    ScreenReference<MultiRewardConfig> MultiRewardFX;

    ShownChest boxInstance;
    Rewards cachedReward;  // empty unless the chest is opening
};

}  // namespace velmora::ui
