/*
 * Starts the backend as a child process, restarts it and ends it with the game. Start reserves a
 * port once and then calls Run, which KeepRunning calls again after an unexpected end, so port and
 * secret stay the same and an address given out earlier remains valid. The socket pair "line"
 * carries the secret to the child and the sign that it is ready back to WaitForAddress.
 */
#include "app/LocalBackend.h"

#include <arpa/inet.h>
#include <poll.h>
#include <signal.h>
#include <sys/prctl.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <filesystem>

#include "engine/Digests.h"
#include "engine/Log.h"

namespace velmora {

namespace {

constexpr std::chrono::seconds kLongestStart(30);
constexpr double kSecondsBetweenLooks = 5;

/// Empty when the system has no random bytes. The backend doesn't start without a secret.
std::string NewSecret() {
    const auto bytes = engine::RandomBytes(32);
    return bytes ? engine::HexText(*bytes) : std::string();
}

}  // namespace

LocalBackend::LocalBackend(std::string program) : program(std::move(program)), secret(NewSecret()) {}

std::string LocalBackend::FindProgram() {
    std::error_code error;
    const auto game = std::filesystem::read_symlink("/proc/self/exe", error);
    const auto found = game.parent_path() / "starward-backend";
    return std::filesystem::exists(found, error) ? found.string() : "";
}

void LocalBackend::Start(const std::string& dataFolder) {
    folder = dataFolder;
    HoldPort();
    Run();
}

void LocalBackend::HoldPort() {
    heldPort = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    const int sharing = 1;
    setsockopt(heldPort, SOL_SOCKET, SO_REUSEPORT, &sharing, sizeof sharing);
    // The port is left at 0, so the system chooses a free one, and getsockname reads which. If
    // either call fails, port stays empty, and WaitForAddress returns no address.
    sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    auto* const place = reinterpret_cast<sockaddr*>(&address);
    socklen_t size = sizeof address;
    if (bind(heldPort, place, size) == 0 && getsockname(heldPort, place, &size) == 0)
        port = std::to_string(ntohs(address.sin_port));
}

void LocalBackend::KeepRunning(double now) {
    if (process <= 0 || now < nextLook) return;
    nextLook = now + kSecondsBetweenLooks;
    // With WNOHANG, this returns 0 at once while the child is running. When the child has ended,
    // the call also removes its entry from the process table.
    if (waitpid(process, nullptr, WNOHANG) != process) return;
    process = -1;
    engine::LogWarning("The backend has ended by itself and starts again");
    Run();
}

void LocalBackend::Run() {
    if (line >= 0) close(std::exchange(line, -1));
    int ends[2];
    if (program.empty() || socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends) != 0) return;
    giveUpAt = std::chrono::steady_clock::now() + kLongestStart;
    const pid_t game = getpid();
    process = fork();
    if (process == 0) {
        prctl(PR_SET_PDEATHSIG, SIGKILL);
        // The signal is sent only for a parent that ends after prctl. If the game ended between
        // fork and prctl, the child has a new parent by now, which this comparison notices.
        if (getppid() != game) _exit(1);  // the game has ended already
        // The copies made by dup2 stay open across execl, while the originals close themselves
        // because of SOCK_CLOEXEC.
        dup2(ends[1], STDIN_FILENO);
        dup2(ends[1], STDOUT_FILENO);
        execl(program.c_str(), program.c_str(), "--data", folder.c_str(), "--port", port.c_str(), "--own",
              "yes", "--pilots", "yes", nullptr);
        _exit(1);
    }
    // Only the child holds this end now, so when it dies, read() reports the end of the input, and
    // WaitForAddress doesn't wait for the whole half minute.
    close(ends[1]);
    line = ends[0];
    const std::string first = secret + '\n';
    send(line, first.data(), first.size(), MSG_NOSIGNAL);
}

std::string LocalBackend::WaitForAddress() {
    if (process <= 0 || port.empty()) {
        engine::LogWarning("No backend: the progress is kept in the data folder only");
        return {};
    }
    char letter = 0;
    // The first line of output means that the backend is ready; its text isn't used. The loop also
    // ends when the child closes its end or the time is up.
    while (HasOutput() && read(line, &letter, 1) == 1 && letter != '\n') {
    }
    return "http://player:" + secret + "@127.0.0.1:" + port + "/live";
}

/// Waits for output until giveUpAt; false when there is none by then.
bool LocalBackend::HasOutput() const {
    using std::chrono::milliseconds;
    pollfd ready{line, POLLIN, 0};
    int found = 0;
    do {
        // Computed anew after each interruption by a signal, so that interruptions don't lengthen
        // the wait. Rounding up turns 0.4 ms into 1 instead of 0, and a time already past becomes
        // 0, which only looks once.
        const auto left =
            std::chrono::ceil<milliseconds>(giveUpAt - std::chrono::steady_clock::now()).count();
        found = poll(&ready, 1, static_cast<int>(std::max<int64_t>(left, 0)));
    } while (found < 0 && errno == EINTR);
    return found == 1;
}

/// Uses SIGKILL: the process may have inherited that all other signals are ignored. The backend must survive
/// a sudden end at any time anyway.
void LocalBackend::End() {
    if (line >= 0) close(std::exchange(line, -1));
    if (heldPort >= 0) close(std::exchange(heldPort, -1));
    const pid_t ended = std::exchange(process, -1);
    if (ended <= 0) return;
    kill(ended, SIGKILL);
    waitpid(ended, nullptr, 0);
}

LocalBackend::~LocalBackend() { End(); }

}  // namespace velmora
