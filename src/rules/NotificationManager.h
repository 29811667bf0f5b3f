#pragma once

// Posts reminders by name and remembers when they are due, so that the next start of the game can tell which
// of them brought the player back. The game doesn't use it yet: NotificationHelper posts its reminders.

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
        std::string name;  // unique
        std::shared_ptr<const NotificationStyle> style;
    };

    /// Schedules these reminders, and remembers them instead of the earlier ones. Cancel those first, with
    /// NotificationUtil::CancelAllNotifications.
    void ScheduleNotifications(const std::vector<Notification>& notifications);
    /// The name of the reminder that the player tapped, or else of one that appeared in the last minutes.
    /// Each is returned only once.
    std::optional<std::string> TryGetLastClickedNotificationName();
};

}  // namespace velmora
