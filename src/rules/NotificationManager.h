#pragma once

// Posts reminders by name and remembers when they are due, so that the next start of the game can tell which
// of them brought the player back.

#include <optional>
#include <string>
#include <vector>

#include "device/NotificationUtil.h"
#include "rules/Manager.h"

namespace velmora {

class NotificationManager : public Manager<NotificationManager> {
public:
    struct Notification {
        int32_t id = 0;
        int32_t seconds = 0;  // from now
        std::string title;
        std::string text;
        std::string name;  // different from those of the others
        std::shared_ptr<const NotificationStyle> style;
    };

    /// Takes the place of the reminders before.
    void ScheduleNotifications(const std::vector<Notification>& notifications);
    /// The one that the player tapped, or else one that came in the last minutes. Each is told once.
    std::optional<std::string> TryGetLastClickedNotificationName();
};

}  // namespace velmora
