// Reminders on a real message bus, with a notification service that writes down what it shows.

#include <dbus/dbus.h>
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <cstdlib>
#include <ctime>
#include <thread>

#include "device/DesktopReminders.h"
#include "support/TestPlatform.h"

namespace velmora {
namespace {

// Runs a dbus-daemon of its own as a child process while the object lives, and points
// DBUS_SESSION_BUS_ADDRESS at it. The address stays empty when the pipe, the fork or the program
// fails, so a test has to check it before connecting.
class MessageBus {
public:
    MessageBus() {
        int ends[2];
        if (pipe(ends) != 0) return;
        daemon = fork();
        if (daemon == 0) {
            dup2(ends[1], 1);
            execlp("dbus-daemon", "dbus-daemon", "--session", "--nofork", "--print-address", nullptr);
            // Reached only if execlp fails. _exit skips the exit handlers and stdio buffers that
            // were copied from the test process.
            _exit(1);
        }
        // The parent's write end must be closed, or read would block instead of seeing the end of
        // the pipe when the daemon exits without an address.
        close(ends[1]);
        for (char letter; read(ends[0], &letter, 1) == 1 && letter != '\n';) address += letter;
        close(ends[0]);
        setenv("DBUS_SESSION_BUS_ADDRESS", address.c_str(), 1);
    }
    ~MessageBus() {
        unsetenv("DBUS_SESSION_BUS_ADDRESS");
        if (daemon <= 0) return;
        kill(daemon, SIGTERM);
        waitpid(daemon, nullptr, 0);
    }
    std::string address;

private:
    pid_t daemon = 0;
};

// Plays the notification service on a thread of its own, so that it can answer while the test's
// thread is inside WaitAndShow.
class NotificationDesktop {
public:
    explicit NotificationDesktop(const std::string& address)
        : bus(dbus_connection_open_private(address.c_str(), nullptr)) {
        dbus_bus_register(bus, nullptr);
        dbus_connection_set_exit_on_disconnect(bus, false);
        dbus_bus_request_name(bus, "org.freedesktop.Notifications", 0, nullptr);
        // Started in the body because ends and shown are declared after thread and must be
        // initialized before the loop uses them. The service name has been requested by then.
        thread = std::thread([this] {
            while (!ends) Serve();
        });
    }
    // Joining comes before shown is read, so the string needs no lock. The destructor can call
    // this again, as the thread is no longer joinable then.
    std::string End() {
        ends = true;
        if (thread.joinable()) thread.join();
        return shown;
    }
    ~NotificationDesktop() {
        End();
        dbus_connection_close(bus);
        dbus_connection_unref(bus);
    }

private:
    void Serve() {
        dbus_connection_read_write(bus, 20);
        while (DBusMessage* call = dbus_connection_pop_message(bus)) {
            const char *application = "", *icon = "", *title = "", *text = "";
            dbus_uint32_t number = 0;
            // Messages with another signature, such as the bus's own signals, are only released.
            // The strings point into the message, so they are copied before the unref.
            if (dbus_message_has_signature(call, "susssasa{sv}i") &&
                dbus_message_get_args(call, nullptr, DBUS_TYPE_STRING, &application, DBUS_TYPE_UINT32,
                                      &number, DBUS_TYPE_STRING, &icon, DBUS_TYPE_STRING, &title,
                                      DBUS_TYPE_STRING, &text, DBUS_TYPE_INVALID)) {
                shown += std::string(title) + ": " + text + "\n";
                DBusMessage* answer = dbus_message_new_method_return(call);
                dbus_message_append_args(answer, DBUS_TYPE_UINT32, &number, DBUS_TYPE_INVALID);
                dbus_connection_send(bus, answer, nullptr);
                dbus_message_unref(answer);
            }
            dbus_message_unref(call);
        }
    }

    DBusConnection* bus;
    std::thread thread;
    std::atomic<bool> ends = false;
    std::string shown;
};

TEST(DesktopReminders, TheDesktopShowsThemWhenTheyAreDue) {
    TestPlatform platform;
    const MessageBus bus;
    ASSERT_FALSE(bus.address.empty()) << "dbus-daemon is missing";
    NotificationDesktop desktop(bus.address);
    const auto reminder = [](int64_t seconds, const std::string& title) {
        return R"({ "At": )" + std::to_string(std::time(nullptr) + seconds) + R"(, "Title": ")" + title +
               R"(", "Text": "a < b & c" })";
    };
    const std::string file = DesktopReminders::kScheduleFile, path = platform.files.PathOf(file);
    // The later reminder is written first, while the expected text has them in order of time.
    platform.files.Write(file, engine::BytesOf(R"({ "Id": "1", "Reminders": [ )" + reminder(2, "second") +
                                               ", " + reminder(0, "first") + " ] }"));
    DesktopReminders::WaitAndShow(path, "another");  // was replaced, and ends at once
    DesktopReminders::WaitAndShow(path, "1");
    platform.files.Delete(file);
    // Without its file the schedule shows nothing; an extra line would break the exact comparison
    // below.
    DesktopReminders::WaitAndShow(path, "1");
    EXPECT_EQ(desktop.End(), "first: a &lt; b &amp; c\nsecond: a &lt; b &amp; c\n");
}

}  // namespace
}  // namespace velmora
