#pragma once

// Fetches the news for all players and shows an icon in the HUD when there is something to read. A tap shows
// all messages, one after the other.

#include "online/messages/NimbraBroadcastService.h"
#include "screens/hud/NotificationsPanelUI.h"

namespace velmora::ui {

class BroadcastMessageManager : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(Notifications)); }
    void OnStart() override;

private:
    using Message = NimbraBroadcastService::BroadcastMessage;

    void onBroadcastreceived();
    void CheckNews();
    void onNotificationClicked(NotificationType type);
    void showNotifications();
    void ShowScreen(const std::string& id, const std::shared_ptr<engine::Template>& screen);
    /// The first message whose asset bundle is loaded.
    static const Message* FindLoaded();

    engine::Ref<NotificationsPanelUI> Notifications;
};

}  // namespace velmora::ui
