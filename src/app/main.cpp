#include <csignal>
#include <cstdio>
#if __has_include(<malloc.h>)
#include <malloc.h>
#endif

#include "app/Program.h"

namespace {

/// What one thread gives back serves the others too, instead of lying idle until that thread wants it again.
void ShareFreeMemory() {
#ifdef M_ARENA_MAX
    mallopt(M_ARENA_MAX, 1);
#endif
}

/// Whoever starts the game may ignore them, and hands that on. Then the backend would end unnoticed, and its
/// number soon belongs to a program of others.
void NoticeEndsOfPrograms() { std::signal(SIGCHLD, SIG_DFL); }

}  // namespace

int main(int count, char** arguments) {
    ShareFreeMemory();
    NoticeEndsOfPrograms();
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
