#pragma once

// Asks whether to buy an item at its price, for purchases with a window of their own instead of a second tap.

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/Dialog.h"

namespace velmora::ui {

class ConfirmPurchaseConfig : public ScreenConfig {
public:
    engine::Callback<bool> EndedCallback;  // true: buy
    std::string Title, Description, Cost;  // as they are shown
    std::shared_ptr<engine::Sprite> Image;
};

/// Ignores taps in the first quarter of a second, so that a player who taps fast doesn't buy by accident.
class ConfirmPurchaseUI : public ScreenOf<ConfirmPurchaseConfig, Dialog> {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(ClickCatcher, BuyButton, Image, Header, Description, Cost));
    }
    void OnCreate() override;
    void Reset() override;
    void Init(const ScreenConfigPtr& opened) override;
    void OnUpdate() override;

private:
    void OnBackKey() override { Cancel(); }
    void Cancel() { Answer(false); }
    void Buy() { Answer(true); }
    void Answer(bool buy);

    engine::Ref<engine::Button> ClickCatcher, BuyButton;
    engine::Ref<engine::Image> Image;
    engine::Ref<engine::Text> Header, Description, Cost;
    float timeElapsed = 0;
};

}  // namespace velmora::ui
