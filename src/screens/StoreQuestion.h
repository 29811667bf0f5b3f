#pragma once

// The window in which the desktop's store asks the player to confirm a purchase.

#include "device/DesktopStore.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "screens/DeviceWindow.h"

namespace velmora::ui {

class StoreQuestion : public DeviceWindow {
public:
    void Fields(engine::FieldList& f);
    void Ask(const StoreProduct& product, engine::Callback<StoreAnswer> answer);

    void OnCreate() override;
    /// Answers the store even if the scene changes while the window is open.
    void OnDestroy() override { Answer(StoreAnswer::Cancelled); }

private:
    void OnBackKey() override { OnCancel(); }
    void OnBuy();
    void OnCancel() { Answer(StoreAnswer::Cancelled); }
    void OnNextCard() { ShowCard((card + 1) % 3); }
    void ShowCard(int next);
    void Answer(StoreAnswer given);

    engine::Ref<engine::Button> ClickCatcher, CancelButton, BuyButton, CardButton;
    engine::Ref<engine::Text> CardLabel, Product, Price;
    engine::Callback<StoreAnswer> answer;
    int card = 0;
};

class StoreQuestions : public engine::Living, public StoreWindow {
public:
    void Ask(const StoreProduct& product, engine::Callback<StoreAnswer> answer) override;
};

}  // namespace velmora::ui
