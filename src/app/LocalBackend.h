#pragma once

// A backend of the player's own, on this machine, for who has no other. It is a program of its own
// (starward-backend), keeps its data beside the game's, and ends with the game, however that ends.

#include <sys/types.h>

#include <chrono>
#include <string>
#include <utility>

namespace velmora {

class LocalBackend {
public:
    /// The program lies beside the game.
    explicit LocalBackend(std::string program = FindProgram());
    ~LocalBackend();
    LocalBackend(const LocalBackend&) = delete;
    LocalBackend& operator=(const LocalBackend&) = delete;

    void Start(const std::string& folder);
    /// Once a frame, with the real seconds: a backend that has ended by itself starts again, at its address.
    void KeepRunning(double now);
    /// Returns as soon as it answers; or when it ends, or isn't ready half a minute after its start, since it
    /// may still answer there later. The address holds a secret that it asks for, and belongs in no log or
    /// message. Empty, with a line in the log, when it can't be started.
    std::string WaitForAddress();
    void End();
    /// Its id; none when it isn't running.
    pid_t Process() const { return process; }

private:
    static std::string FindProgram();
    /// Takes any free port without listening there. The system then lets nobody listen but programs of the
    /// same user that ask to share it: no stranger answers while the program starts anew.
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
    int line = -1;  // to its input and output
};

}  // namespace velmora
