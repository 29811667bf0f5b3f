#include <csignal>
#include <cstdio>
#if __has_include(<malloc.h>)
#include <malloc.h>
#endif

#include "app/Program.h"

namespace {

/// Uses a single memory arena, so that memory which one thread has freed can be used by all others.
void LimitMallocArenas() {
#ifdef M_ARENA_MAX
    mallopt(M_ARENA_MAX, 1);
#endif
}

/// An ignored SIGCHLD is inherited from the parent process. Then the backend's end would go unnoticed, and
/// its pid could be reused.
void ResetSigchld() { std::signal(SIGCHLD, SIG_DFL); }

}  // namespace

int main(int count, char** arguments) {
    LimitMallocArenas();
    ResetSigchld();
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
