#include <cstdio>

#include "app/Program.h"

int main(int count, char** arguments) {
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
