#pragma once

// Opens the menus of timed events from the fight. From the second dimension on, it also shows a notification
// button for each running event that the player hasn't fought in for some days.

#include "core/config/events/EventConfig.h"
#include "core/scene/OnlyOne.h"
#include "level/LevelHud.h"
#include "screens/hud/NotificationsPanelUI.h"
#include "ui/OpenScreen.h"

namespace velmora::ui {

class EventContext : public OnlyOne<EventContext, engine::Component, EventMenus> {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(EliteBossSelection, Notifications)); }
    /// Opens the screen that announces the event.
    void OnEventButton(const std::string& id);
    /// Opens the list of running events and, with `openBossMap`, that event's bosses above it. The callback
    /// is called when the topmost of these screens closes.
    void OnBossButton(const std::string& id, bool openBossMap) {
        OnBossButtonWithCallback(id, openBossMap, {});
    }
    void OnBossButtonWithCallback(const std::string& id, bool openBossMap,
                                  const engine::Callback<bool>& callback);
    /// Opens the screen with the player's event points and the event's next reward.
    void OnEPButton(const std::string& id);

    void OpenBossMap(const std::string& eventId) override { OnBossButton(eventId, true); }

    void OnCreate() override { TakeOver(); }
    void OnUpdate() override;

private:
    void UpdateButton(const std::shared_ptr<EventConfig>& event);

    ScreenReference<SimpleScreenConfig> EliteBossSelection;
    engine::Ref<NotificationsPanelUI> Notifications;
};

}  // namespace velmora::ui
