/*
 * Hands addresses to the desktop's opener, `xdg-open`, and keeps a list of those passed on.
 * OpenLink filters by scheme and then goes through OpenAppLink, which does no filtering. The list
 * and the child processes are shared without a lock.
 */
#include "engine/web/Links.h"

#include <spawn.h>
#include <strings.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <string_view>

#include "engine/Log.h"
#include "engine/Platform.h"

namespace engine {

namespace {

std::vector<std::string> opened;
std::vector<pid_t> openers;  // child processes that haven't been waited for yet

bool IsLink(const std::string& address) {
    const auto starts = [&](std::string_view scheme) {
        return address.size() > scheme.size() &&
               strncasecmp(address.c_str(), scheme.data(), scheme.size()) == 0;
    };
    const bool printable = std::none_of(address.begin(), address.end(), [](char sign) {
        const auto byte = static_cast<unsigned char>(sign);
        return byte <= ' ' || byte == 127;
    });
    return printable && (starts("http://") || starts("https://") || starts("mailto:"));
}

bool StartOpener(std::string address) {
    // Collects openers that have ended, which would otherwise stay as zombies; 0 means still
    // running.
    std::erase_if(openers, [](pid_t opener) { return waitpid(opener, nullptr, WNOHANG) != 0; });
    std::string program = "xdg-open";
    char* arguments[] = {program.data(), address.data(), nullptr};
    pid_t opener = 0;
    // No shell is involved, so the address arrives as one argument. Success means only that the
    // opener started.
    if (posix_spawnp(&opener, program.c_str(), nullptr, nullptr, arguments, environ) != 0) return false;
    openers.push_back(opener);
    return true;
}

}  // namespace

bool OpenLink(const std::string& address) {
    if (!IsLink(address)) {
        LogWarning("This is no address that another program may open.", address);
        return false;
    }
    return OpenAppLink(address);
}

bool OpenAppLink(const std::string& address) {
    if (!Platform::Current().headless && !StartOpener(address)) {
        LogWarning("No program to open addresses was found.", address);
        return false;
    }
    opened.push_back(address);
    return true;
}

const std::vector<std::string>& OpenedLinks() { return opened; }

}  // namespace engine
