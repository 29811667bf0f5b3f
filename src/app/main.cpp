#include <csignal>
#include <cstdio>
#include <cstring>
#if __has_include(<malloc.h>)
#include <malloc.h>
#endif

#include "app/Program.h"
#include "device/DesktopReminders.h"

namespace {

/// What one thread gives back serves the others too, instead of lying idle until that thread wants it again.
void ShareFreeMemory() {
#ifdef M_ARENA_MAX
    mallopt(M_ARENA_MAX, 1);
#endif
}

}  // namespace

int main(int count, char** arguments) {
    ShareFreeMemory();
    std::signal(SIGCHLD,
                SIG_DFL);  // whoever ignores it hands that on, and the end of our backend would go unnoticed
    using velmora::DesktopReminders;
    if (count == 4 && std::strcmp(arguments[1], DesktopReminders::kSwitch) == 0) {
        DesktopReminders::WaitAndShow(arguments[2], arguments[3]);
        return 0;
    }
    std::string fault;
    const auto commandLine = velmora::CommandLine::Parse(count, arguments, fault);
    if (!commandLine) {
        std::fprintf(stderr, "%s\n%s", fault.c_str(), velmora::CommandLine::Usage());
        return 2;
    }
    if (commandLine->help) {
        std::printf("%s", velmora::CommandLine::Usage());
        return 0;
    }
    return velmora::Program(*commandLine).Run();
}
