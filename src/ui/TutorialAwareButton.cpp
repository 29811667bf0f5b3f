#include "ui/TutorialAwareButton.h"

#include "rules/TutorialManager.h"

namespace velmora {

REGISTER_COMPONENT(TutorialAwareButton);

void TutorialAwareButton::OnCreate() {
    TutorialAwareUI::OnCreate();
    Button().Clicked.Add<&TutorialAwareButton::OnClick>(this);
}

void TutorialAwareButton::OnClick() {
    onInternalClick();
    TutorialManager& tutorial = TutorialManager::Instance();
    if (!tutorial.IsButtonAllowed(TutorialId())) return;
    // The tutorial first: it may be waiting for this very tap.
    if (!TutorialId().empty()) tutorial.SimulateButtonClick(TutorialId());
    Clicked(*this);
}

}  // namespace velmora
