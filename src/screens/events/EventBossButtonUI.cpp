/*
 * Forwards a tap with the event's id to the event context, and does nothing if either the context
 * or the event is missing.
 */
#include "screens/events/EventBossButtonUI.h"

#include "screens/events/EventContext.h"

namespace velmora::ui {

REGISTER_COMPONENT(EventBossButtonUI);

void EventBossButtonUI::OnTap() {
    EventContext* events = EventContext::Instance();
    if (!events || !config) return;
    if (Type == EventBossButtonTypes::BossMap)
        events->OnBossButton(config->Id, false);
    else
        events->OnEPButton(config->Id);
}

}  // namespace velmora::ui
