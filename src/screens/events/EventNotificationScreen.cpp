/*
 * Adds a play button to the controls of the base screen, whose OnCreate must still run to connect
 * the closing ones. A tap passes the event's id to the EventContext, if there is one, for the list
 * without the boss map.
 */
#include "screens/events/EventNotificationScreen.h"

#include "screens/events/EventContext.h"

namespace velmora::ui {

REGISTER_COMPONENT(EventNotificationScreen);

void EventNotificationScreen::OnCreate() {
    EventScreen::OnCreate();
    WhenTapped<&EventNotificationScreen::Play>(PlayButton, this);
}

void EventNotificationScreen::Play() {
    if (EventContext::Instance()) EventContext::Instance()->OnBossButton(Event().Id, false);
}

}  // namespace velmora::ui
