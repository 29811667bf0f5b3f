#pragma once

// The way from the fight to the timed events. A running event that the player has neglected for some days
// calls for attention with a button of its own, from the second dimension on.

#include "core/config/events/EventConfig.h"
#include "core/scene/OnlyOne.h"
#include "level/LevelHud.h"
#include "screens/hud/MenuConfigs.h"
#include "screens/hud/NotificationsPanelUI.h"
#include "ui/OpenScreen.h"

namespace velmora::ui {

class EventContext : public OnlyOne<EventContext, engine::Component, EventMenus> {
public:
    void Fields(engine::FieldList& f) {
        f.Required("EliteBossSelection", EliteBossSelection), f.Required("Notifications", Notifications);
    }
    /// What the event is about.
    void OnEventButton(const std::string& id);
    /// The list of running events and, on request, the bosses of one above it. Calls back when one of the two
    /// closes.
    void OnBossButton(const std::string& id, bool openBossMap) {
        OnBossButtonWithCallback(id, openBossMap, {});
    }
    void OnBossButtonWithCallback(const std::string& id, bool openBossMap,
                                  const engine::Callback<bool>& callback);
    /// How far the player's points are from the event's next reward.
    void OnEPButton(const std::string& id);

    void OpenBossMap(const std::string& eventId) override { OnBossButton(eventId, true); }

    void OnCreate() override { TakeOver(); }
    void OnUpdate() override;

private:
    void UpdateButton(const std::shared_ptr<EventConfig>& event);

    ScreenReference<EliteBossSelectionConfig> EliteBossSelection;
    engine::Ref<NotificationsPanelUI> Notifications;
};

}  // namespace velmora::ui
