/*
 * Writes the game's reminders to a file and starts this program a second time to show them over
 * D-Bus when they are due. The game rewrites the whole plan with each new reminder. The waiting
 * process rereads the file at every look, so changes reach it while it sleeps between looks.
 * Besides the file, the two share only the plan's id, given on the command line, by which the
 * process knows whether the file is still meant for it.
 */
#include "device/DesktopReminders.h"

#include <dbus/dbus.h>
#include <fcntl.h>
#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <ctime>
#include <memory>
#include <thread>

#include "engine/Assets.h"
#include "engine/Fields.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Platform.h"

namespace velmora {

namespace {

constexpr int64_t kSecondsBetweenLooks = 20;  // at the schedule, which the game may have taken back

/// Looked for here, since the library would start a bus of its own.
bool HasSessionBus() {
    if (const char* address = std::getenv("DBUS_SESSION_BUS_ADDRESS"); address && *address) return true;
    const char* folder = std::getenv("XDG_RUNTIME_DIR");
    // The usual place of a user's bus. Connecting to a socket takes the right to write to it.
    return folder && *folder && access((std::string(folder) + "/bus").c_str(), W_OK) == 0;
}

/// Notification services read texts as markup.
std::string Escaped(const std::string& text) {
    std::string escaped;
    // One pass over the original letters, so the ampersands of the replacements aren't escaped
    // again: "a < b & c" becomes "a &lt; b &amp; c".
    for (const char letter : text) {
        if (letter == '&')
            escaped += "&amp;";
        else if (letter == '<')
            escaped += "&lt;";
        else if (letter == '>')
            escaped += "&gt;";
        else
            escaped += letter;
    }
    return escaped;
}

std::string PictureFile(const std::string& name) {
    const std::string file = engine::Platform::Current().assetFolder + "/pictures/" + name + ".svg";
    return !name.empty() && access(file.c_str(), R_OK) == 0 ? file : std::string();
}

}  // namespace

// ---- in the game ----

void DesktopReminders::Schedule(const LocalNotification& notification) {
    if (!HasSessionBus()) return;
    // Made with the first reminder and kept until CancelAll, so all reminders of one plan reach
    // the same process. The process number and the time tell it apart from plans of earlier runs.
    if (plan.Id.empty()) plan.Id = std::to_string(getpid()) + "-" + std::to_string(std::time(nullptr));
    // A delay becomes a fixed moment, since another process reads it later: 3600 seconds,
    // scheduled at 1700000000, are due at 1700003600.
    plan.Reminders.push_back(
        {std::time(nullptr) + notification.Seconds, notification.Title, notification.Text,
         notification.Style ? PictureFile(notification.Style->LargeIcon) : std::string()});
    engine::Files& files = engine::TheFiles();
    // The waiting process may read at any moment, so the text is completed under another name
    // before it takes the schedule's place.
    const std::string draft = std::string(kScheduleFile) + ".new";
    if (!files.Write(draft, engine::BytesOf(engine::WriteRecord(plan).Write())) ||
        !files.Move(draft, kScheduleFile))
        return engine::LogWarning("The reminders can't be kept", kScheduleFile);
    if (waiting <= 0) StartWaiting();
}

void DesktopReminders::CancelAll() {
    // This also ends a process left by an earlier run, whose number isn't known here: it finds no
    // file at its next look and goes.
    engine::TheFiles().Delete(kScheduleFile);
    plan = {};
    if (waiting <= 0) return;
    // Nobody else has collected it, so the number is still its own. It may ignore any other signal.
    kill(waiting, SIGKILL);
    // Collects the ended child, which would otherwise stay in the process table as long as the
    // game runs.
    waitpid(waiting, nullptr, 0);
    waiting = 0;
}

void DesktopReminders::StartWaiting() {
    posix_spawn_file_actions_t actions;
    posix_spawnattr_t attributes;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_addclosefrom_np(&actions, 3);  // above all, the claim on the data folder
    // Whoever reads the game's output mustn't wait for the reminders.
    for (const int stream : {STDIN_FILENO, STDOUT_FILENO, STDERR_FILENO})
        posix_spawn_file_actions_addopen(&actions, stream, "/dev/null", O_RDWR, 0);
    posix_spawnattr_init(&attributes);
    posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETSID);  // lives on when the terminal closes
    // The arguments must be writable characters, so they are kept in local strings that outlive
    // the call. WaitAndShow needs the file and the id that follow the switch.
    std::string name = "starward-drift", option = kSwitch;
    std::string file = engine::TheFiles().PathOf(kScheduleFile), id = plan.Id;
    char* const arguments[] = {name.data(), option.data(), file.data(), id.data(), nullptr};
    // The link leads to the running program wherever it is installed. After a failure the number
    // isn't defined; 0 lets the next Schedule try again.
    if (posix_spawn(&waiting, "/proc/self/exe", &actions, &attributes, arguments, environ) != 0) waiting = 0;
    posix_spawnattr_destroy(&attributes);
    posix_spawn_file_actions_destroy(&actions);
}

// ---- in the process that waits ----

void DesktopReminders::WaitAndShow(const std::string& scheduleFile, const std::string& scheduleId) {
    // shownUntil is the time of the previous look, and a reminder is shown if it fell due after
    // that and by now. With looks at 100 and 120, one due at 110 appears at 120 and is skipped at
    // 140. Starting from 0, the first look shows everything overdue.
    for (int64_t shownUntil = 0;;) {
        const auto text = engine::ReadTextFile(scheduleFile);
        const auto json = text ? engine::Json::Parse(*text) : std::nullopt;
        if (!json) return;
        Plan plan;
        engine::ReadRecord(plan, *json);
        if (plan.Id != scheduleId) return;

        const int64_t now = std::time(nullptr);
        // Stays at this value if no reminder lies ahead, which ends the process below.
        int64_t next = INT64_MAX;
        for (const Reminder& reminder : plan.Reminders) {
            if (reminder.At > now)
                next = std::min(next, reminder.At);
            else if (reminder.At > shownUntil && !Show(reminder))
                return;  // the player has logged out
        }
        if (next == INT64_MAX) return;
        // The time from before the showing, which can take seconds. A reminder that falls due
        // meanwhile is later than this and appears at the next look.
        shownUntil = now;
        // Only later moments count for next, so the sleep lasts between 1 and 20 seconds. A
        // reminder 90 seconds away takes four sleeps of 20 and one of 10.
        std::this_thread::sleep_for(std::chrono::seconds(std::min(next - now, kSecondsBetweenLooks)));
    }
}

// Makes one blocking call to the notification service. False means that there was no bus or no
// proper answer, and WaitAndShow then gives up.
bool DesktopReminders::Show(const Reminder& reminder) {
    // The bus connection is shared within the library, so it may only be released, not closed.
    struct Unref {
        void operator()(DBusConnection* bus) const { dbus_connection_unref(bus); }
        void operator()(DBusMessage* message) const { dbus_message_unref(message); }
    };
    const std::unique_ptr<DBusConnection, Unref> bus(dbus_bus_get(DBUS_BUS_SESSION, nullptr));
    if (!bus) return false;
    // By default the library ends the whole process when a connection from dbus_bus_get breaks.
    // Here a lost bus should lead to a false result instead.
    dbus_connection_set_exit_on_disconnect(bus.get(), false);
    const std::unique_ptr<DBusMessage, Unref> call(
        dbus_message_new_method_call("org.freedesktop.Notifications", "/org/freedesktop/Notifications",
                                     "org.freedesktop.Notifications", "Notify"));
    const std::string body = Escaped(reminder.Text);
    const char *application = kProductName, *icon = reminder.Icon.c_str();
    const char *title = reminder.Title.c_str(), *shown = body.c_str();
    // Zero replaces no earlier notification, so several reminders can stand side by side.
    const dbus_uint32_t replaces = 0;
    // Leaves it to the service how long the notification stays.
    const dbus_int32_t usualTime = -1;
    DBusMessageIter all, empty;
    // The service expects exactly this order and these types: program, replaced number, icon,
    // title, text, buttons, hints, time. The empty lists can't be left out either.
    dbus_message_iter_init_append(call.get(), &all);
    dbus_message_iter_append_basic(&all, DBUS_TYPE_STRING, &application);
    dbus_message_iter_append_basic(&all, DBUS_TYPE_UINT32, &replaces);
    dbus_message_iter_append_basic(&all, DBUS_TYPE_STRING, &icon);
    dbus_message_iter_append_basic(&all, DBUS_TYPE_STRING, &title);
    dbus_message_iter_append_basic(&all, DBUS_TYPE_STRING, &shown);
    dbus_message_iter_open_container(&all, DBUS_TYPE_ARRAY, "s", &empty);  // no buttons
    dbus_message_iter_close_container(&all, &empty);
    dbus_message_iter_open_container(&all, DBUS_TYPE_ARRAY, "{sv}", &empty);  // no hints
    dbus_message_iter_close_container(&all, &empty);
    dbus_message_iter_append_basic(&all, DBUS_TYPE_INT32, &usualTime);
    // Waits at most 5000 milliseconds. An error reply and a timeout both give null.
    const std::unique_ptr<DBusMessage, Unref> answer(
        dbus_connection_send_with_reply_and_block(bus.get(), call.get(), 5000, nullptr));
    return answer != nullptr;
}

}  // namespace velmora
