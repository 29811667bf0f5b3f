/*
 * Puts a purchase config on screen and routes buying, cancelling and the back key through Answer,
 * which reports to the config's callback. Reset and OnUpdate keep the clock that Answer checks.
 */
#include "screens/shops/ConfirmPurchaseUI.h"

#include "core/Phase.h"
#include "engine/World.h"

namespace velmora::ui {

REGISTER_COMPONENT(ConfirmPurchaseUI, Phase::Interface);

void ConfirmPurchaseUI::OnCreate() {
    WhenTapped<&ConfirmPurchaseUI::Cancel>(ClickCatcher, this);
    WhenTapped<&ConfirmPurchaseUI::Buy>(BuyButton, this);
}

void ConfirmPurchaseUI::Reset() {
    Dialog::Reset();
    // Without this, a window that is used again would start with its guard time already spent.
    timeElapsed = 0;
}

void ConfirmPurchaseUI::Init(const ScreenConfigPtr& opened) {
    ScreenOf::Init(opened);
    Image->SetSprite(config->Image);
    Header->SetText(config->Title);
    Description->SetText(config->Description);
    Cost->SetText(config->Cost);
}

void ConfirmPurchaseUI::OnUpdate() { timeElapsed += engine::World::Current().FrameTime(); }

void ConfirmPurchaseUI::Answer(bool buy) {
    constexpr float kGuardTime = 0.25f;
    // An early answer is dropped, not delayed: a tap after 0.1 s does nothing, and the player has
    // to tap again. This holds for cancelling, too.
    if (timeElapsed >= kGuardTime) CallOnce(config->EndedCallback, buy);
}

}  // namespace velmora::ui
