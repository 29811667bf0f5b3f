/*
 * Opens the configured URL on each click that the TutorialAwareButton on the same object lets
 * through.
 */
#include "ui/SupportPageButton.h"

#include "engine/web/Links.h"

namespace velmora {

REGISTER_COMPONENT(SupportPageButton);

void SupportPageButton::OnCreate() {
    Get<TutorialAwareButton>()->Clicked.Add<&SupportPageButton::onButton>(this);
}

void SupportPageButton::onButton() { engine::OpenLink(URL); }

}  // namespace velmora
