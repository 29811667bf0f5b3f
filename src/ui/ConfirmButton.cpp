#include "ui/ConfirmButton.h"

#include <utility>

#include "core/Phase.h"
#include "engine/Log.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"

namespace velmora {

REGISTER_COMPONENT(ConfirmButton);
REGISTER_COMPONENT(ConfirmLayer, Phase::Interface);

bool ConfirmButton::Tap() {
    const bool isSecond = IsArmed();
    if (auto* layer = Owner().GetInParents<ConfirmLayer>())
        isSecond ? layer->DisarmButton() : layer->Arm(*this);
    return isSecond;
}

void ConfirmButton::Rise(engine::Object& curtain) {
    home = HomePlace(Owner());
    // The list must not scroll on beneath the armed button.
    stoppedList = Owner().GetInParents<engine::ScrollView>();
    if (stoppedList) stoppedList->SetEnabled(false);

    // Touches treat a control that was switched off and on as a new one. So the second half of a double tap
    // doesn't confirm: the player hasn't read the new text yet.
    Owner().SetActive(false);
    Owner().SetParent(&curtain, true);
    Owner().SetActive(true);
    Owner().SetLocalScale({ConfirmScale, 1});
    SwapSprites();
    if (ConfirmText) ConfirmText->SetActive(true);
}

void ConfirmButton::LayBack() {
    if (!IsArmed()) return;
    std::exchange(home, {}).TakeBack(Owner());
    SwapSprites();
    if (ConfirmText) ConfirmText->SetActive(false);
    if (stoppedList) stoppedList->SetEnabled(true);
}

/// While the button is armed, ConfirmButtonSprite holds its usual sprite.
void ConfirmButton::SwapSprites() {
    auto* image = Get<engine::Image>();
    if (!image || !ConfirmButtonSprite) return;
    const auto shown = image->GetSprite();
    image->SetSprite(std::exchange(ConfirmButtonSprite, shown));
}

void ConfirmLayer::OnCreate() {
    ClickCatcher->Clicked.Add<&ConfirmLayer::OnClickCatcher>(this);
    ClickCatcher->Owner().SetActive(false);
}

/// On the curtain, the button keeps the anchors that it has at home: in a window of another size it would lie
/// beside its offer, or reach from edge to edge.
void ConfirmLayer::OnUpdate() {
    if (armed && armedOn != engine::Canvas::ScreenSize()) DisarmButton();
}

void ConfirmLayer::OnClickCatcher() {
    engine::LogInfo("On click catcher!");
    DisarmButton();
}

void ConfirmLayer::Arm(ConfirmButton& button) {
    DisarmButton();
    armed = &button;
    armedOn = engine::Canvas::ScreenSize();
    ClickCatcher->Owner().SetActive(true);
    button.Rise(ClickCatcher->Owner());
}

void ConfirmLayer::DisarmButton() {
    if (const auto button = std::exchange(armed, nullptr)) button->LayBack();
    ClickCatcher->Owner().SetActive(false);
}

}  // namespace velmora
