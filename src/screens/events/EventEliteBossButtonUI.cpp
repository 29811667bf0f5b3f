#include "screens/events/EventEliteBossButtonUI.h"

#include "core/Phase.h"
#include "ui/TimerUI.h"

namespace velmora::ui {

REGISTER_COMPONENT(EventEliteBossButtonUI, Phase::Interface);

void EventEliteBossButtonUI::OnUpdate() {
    const bool isActive = Config && Config->IsActive();
    if (ActiveGroup) ActiveGroup->SetActive(isActive);
    if (InactiveGroup) InactiveGroup->SetActive(!isActive);
    if (Countdown) Countdown->SetText(isActive ? TimerUI::Countdown(Config->TimeLeft()) : std::string());
}

}  // namespace velmora::ui
