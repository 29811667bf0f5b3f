#pragma once

// A backend of the player's own, on this machine, for who has no other. It is a program of its own
// (starward-backend), keeps its data beside the game's, and ends with the game, however that ends.

#include <signal.h>
#include <sys/types.h>

#include <string>
#include <utility>

namespace velmora {

class LocalBackend {
public:
    /// The program lies beside the game.
    explicit LocalBackend(std::string program = FindProgram()) : program(std::move(program)) {}
    ~LocalBackend();
    LocalBackend(const LocalBackend&) = delete;
    LocalBackend& operator=(const LocalBackend&) = delete;

    void Start(const std::string& folder);
    /// Returns as soon as it answers. Empty, with a line in the log, when it can't be started.
    std::string WaitForAddress();
    void End(int signal = SIGTERM);

private:
    static std::string FindProgram();

    std::string program;
    pid_t process = -1;
    int output = -1;
};

}  // namespace velmora
