/*
 * Turns requests for an event, given by its id, into open screens, and keeps the notification
 * buttons in step with the running events. Each update compares, event by event, whether the event
 * is active with whether the panel has a button for it. UpdateButton then takes a button from the
 * object pool or gives it back, so the panel itself is the record of what is shown.
 */
#include "screens/events/EventContext.h"

#include "core/Phase.h"
#include "core/pools/PooledObjectManager.h"
#include "engine/Platform.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Statistics.h"
#include "rules/EventConfigManager.h"
#include "rules/GameProgressManager.h"
#include "screens/events/EventNotificationUI.h"
#include "screens/events/EventScreen.h"

using engine::Callback;

namespace velmora::ui {

REGISTER_COMPONENT(EventContext, Phase::Interface);

// ---- menus ----

void EventContext::OnEventButton(const std::string& id) {
    if (const auto event = EventConfigManager::Instance().GetById(id))
        OpenEventScreen(event, event->NotificationOverlay);
}

void EventContext::OnBossButtonWithCallback(const std::string& id, bool openBossMap,
                                            const Callback<bool>& callback) {
    const auto event = openBossMap ? EventConfigManager::Instance().GetById(id) : nullptr;
    // An id without an event also ends here when the boss map was wanted. The callback then
    // belongs to the list, so the caller still hears of the closing, with false.
    if (!event) return OpenScreen(EliteBossSelection, Callback<>::Do([callback] { callback(false); }));
    // The event's boss map opens above the list, and only the map calls back.
    OpenScreen(EliteBossSelection);
    OpenEventScreen(event, event->EventBossScreen, callback);
}

void EventContext::OnEPButton(const std::string& id) {
    if (const auto event = EventConfigManager::Instance().GetById(id))
        OpenEventScreen(event, event->EventXPScreen, {}, {.IsOverlay = true});
}

// ---- buttons of neglected events ----

void EventContext::OnUpdate() {
    if (GameProgressManager::Instance().Dimension() < 2) return;
    for (const auto& event : EventConfigManager::Instance().EventConfigs())
        if (event->NotificationButton.IsAssigned()) UpdateButton(event);
}

void EventContext::UpdateButton(const std::shared_ptr<EventConfig>& event) {
    const bool isShown = Notifications->HasEventNotification(event->Id);
    // Nothing to do when both agree: a running event with a button, or an ended one without. Past
    // this line exactly one of the two holds, so a shown button belongs to an event that is over.
    if (event->IsActive() == isShown) return;
    PooledObjectManager& pools = PooledObjectManager::Instance();
    if (isShown) {
        // The panel gives up the button before the pool gets it back, so that it doesn't keep an
        // object that the pool may hand out again.
        if (engine::Object* button = Notifications->RemoveEventNotification(event->Id))
            pools.ReleaseObject(*button);
        return;
    }
    const auto& progress = transaction::TransactionDBManager::Instance().Statistics().eventProgress;
    // Decides only whether a button is added: a last fight 47 hours ago stops here, one 49 hours
    // ago goes on.
    if (engine::TheClock().UtcNow() - progress.GetLastFight(event->Id) < engine::TimeSpan::FromDays(2))
        return;
    engine::Object* button = pools.GetObject(AssetCache::Instance().LoadSync(event->NotificationButton));
    // Nothing was added to the panel, so the next update tries again.
    if (!button) return;
    if (auto* control = button->Get<EventNotificationUI>()) control->SetConfig(event);
    Notifications->AddEventNotificationUI(event->Id, *button);
}

}  // namespace velmora::ui
