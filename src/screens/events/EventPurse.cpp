/*
 * Points the two counters at the items of the event whose id the InterSceneContext holds for this
 * scene. This happens once, on start, so the id must be stored before then; if it matches no
 * event, the counters are left as they are.
 */
#include "screens/events/EventPurse.h"

#include "core/config/events/EventConfig.h"
#include "core/scene/InterSceneContext.h"
#include "rules/EventConfigManager.h"

namespace velmora::ui {

REGISTER_COMPONENT(EventPurse);

void EventPurse::OnStart() {
    const auto event = EventConfigManager::Instance().GetById(
        util::InterSceneContext::Instance().Get<std::string>(util::SceneKeys::GameEventId));
    if (!event) return;
    Keys->SetItemType(event->Token);
    Points->SetItemType(event->XPItem);
}

}  // namespace velmora::ui
