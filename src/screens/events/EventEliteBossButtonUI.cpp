/*
 * Switches the banner between its running and its idle look on each update, so the start or end of
 * the event shows without any call from outside. A banner without an event counts as idle.
 */
#include "screens/events/EventEliteBossButtonUI.h"

#include "core/Phase.h"
#include "ui/TimerUI.h"

namespace velmora::ui {

REGISTER_COMPONENT(EventEliteBossButtonUI, Phase::Interface);

engine::DateTime EventEliteBossButtonUI::Start() const {
    const auto starts = Config ? Config->NotificationTimes() : std::vector<engine::DateTime>();
    // Max() places an event without a known start after the others when starts are compared.
    return starts.empty() ? engine::DateTime::Max() : starts.front();
}

void EventEliteBossButtonUI::OnUpdate() {
    const bool isActive = Config && Config->IsActive();
    if (ActiveGroup) ActiveGroup->SetActive(isActive);
    if (InactiveGroup) InactiveGroup->SetActive(!isActive);
    if (Countdown) Countdown->SetText(isActive ? TimerUI::Countdown(Config->TimeLeft()) : std::string());
}

}  // namespace velmora::ui
