#pragma once

// Runs a private backend on this machine for a player who uses no other. It is a child process
// (starward-backend), keeps its data in the game's data folder, and ends with the game, even if the game
// crashes.

#include <sys/types.h>

#include <chrono>
#include <string>
#include <utility>

namespace velmora {

class LocalBackend {
public:
    /// By default, the program is in the same folder as the game's.
    explicit LocalBackend(std::string program = FindProgram());
    ~LocalBackend();
    LocalBackend(const LocalBackend&) = delete;
    LocalBackend& operator=(const LocalBackend&) = delete;

    void Start(const std::string& folder);
    /// Called once a frame, with the real time in seconds. Restarts a backend that has ended by itself, at
    /// the same port.
    void KeepRunning(double now);
    /// Waits until the backend answers, and returns its address. Also returns it if the backend has ended, or
    /// isn't ready half a minute after its start, since it may still answer there later. The address contains
    /// a secret, so it belongs in no log or message. Empty, with a line in the log, when the backend can't be
    /// started.
    std::string WaitForAddress();
    void End();
    /// The child process's pid; -1 when it isn't running.
    pid_t Process() const { return process; }

private:
    static std::string FindProgram();
    /// Binds a socket to a free port, with SO_REUSEPORT and without listening. Then only programs of the same
    /// user can listen there, so no other user's program can answer while the backend restarts.
    void HoldPort();
    void Run();
    bool HasOutput() const;

    std::string program, folder;
    const std::string secret;
    std::string port;
    int heldPort = -1;
    std::chrono::steady_clock::time_point giveUpAt;
    double nextLook = 0;
    pid_t process = -1;
    int line = -1;  // a socket to the child process's input and output
};

}  // namespace velmora
