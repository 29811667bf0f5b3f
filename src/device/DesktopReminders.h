#pragma once

// Reminders on a desktop appear through its notification service (org.freedesktop.Notifications), as those of
// every other program do. The game is closed by the time they are due, so a small process of its own waits
// for them: this program, started with a switch that nobody types. It ends as soon as the last reminder was
// shown or the game takes them back.

#include <sys/types.h>

#include <vector>

#include "device/NotificationUtil.h"

namespace velmora {

class DesktopReminders : public engine::Living, public NotificationService {
public:
    static constexpr const char* kSwitch = "--wait-for-reminders";
    static constexpr const char* kScheduleFile = "reminders.json";

    void Schedule(const LocalNotification& notification) override;
    void CancelAll() override;

    /// The life of the waiting process: shows what that file holds, in its time.
    static void WaitAndShow(const std::string& scheduleFile, const std::string& scheduleId);

private:
    struct Reminder {
        int64_t At = 0;  // Unix seconds
        std::string Title;
        std::string Text;
        std::string Icon;

        void Fields(auto& f) { f("At", At), f("Title", Title), f("Text", Text), f("Icon", Icon); }
    };
    /// A later schedule has another id, which tells the process of an earlier one to go.
    struct Plan {
        std::string Id;
        std::vector<Reminder> Reminders;

        void Fields(auto& f) { f("Id", Id), f("Reminders", Reminders); }
    };

    static bool Show(const Reminder& reminder);
    void StartWaiting();

    Plan plan;
    pid_t waiting = 0;
};

}  // namespace velmora
