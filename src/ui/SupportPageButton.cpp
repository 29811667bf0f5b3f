#include "ui/SupportPageButton.h"

#include "engine/web/Links.h"

namespace velmora {

REGISTER_COMPONENT(SupportPageButton);

void SupportPageButton::OnCreate() {
    Get<TutorialAwareButton>()->Clicked +=
        engine::Callback<TutorialAwareButton&>::Of<&SupportPageButton::onButton>(this);
}

void SupportPageButton::onButton(TutorialAwareButton&) { engine::OpenLink(URL); }

}  // namespace velmora
