#include "ui/ScreenButton.h"

#include "ui/ScreenController.h"

using engine::Callback;

namespace velmora {

REGISTER_COMPONENT(ScreenButton);

void ScreenButton::OnCreate() {
    Button->Clicked += Callback<TutorialAwareButton&>::Of<&ScreenButton::OnClicked>(this);
}

void ScreenButton::OnClicked(TutorialAwareButton&) {
    const auto* screen = Owner().GetInParents<IScreen>();
    if (!screen || !screen->ScreenController()) return;
    const engine::Ref<ScreenController> controller = screen->ScreenController();
    const auto config = std::make_shared<SimpleScreenConfig>();
    config->ClosedCallback = Callback<>::Do(controller.Get(), [controller] { controller->PopOverlay(); });
    controller->PushOverlay(Overlay, config);
}

}  // namespace velmora
