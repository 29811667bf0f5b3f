/*
 * Keeps the countdown of the button current and passes a tap, with the event's id, to the
 * EventContext. Both do nothing until SetConfig has supplied an event.
 */
#include "screens/events/EventNotificationUI.h"

#include "core/Phase.h"
#include "screens/events/EventContext.h"
#include "ui/TimerUI.h"

namespace velmora::ui {

REGISTER_COMPONENT(EventNotificationUI, Phase::Interface);

void EventNotificationUI::SetConfig(std::shared_ptr<EventConfig> event) {
    config = std::move(event);
    // Sets the countdown at once, so a button reused from the pool doesn't first show the time of
    // its previous event.
    OnUpdate();
}

void EventNotificationUI::OnUpdate() {
    if (DaysLeft && config) DaysLeft->SetText(TimerUI::Countdown(config->TimeLeft()));
}

void EventNotificationUI::OnTap() {
    if (config && EventContext::Instance()) EventContext::Instance()->OnEventButton(config->Id);
}

}  // namespace velmora::ui
