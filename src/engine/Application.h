#pragma once

// The running program as the game sees it: it can be put into the background and brought back, it can be told
// to quit, and it draws as often as the player's settings allow.

#include <optional>

#include "engine/Callback.h"
#include "engine/Time.h"

namespace engine {

class Application : public Living {
public:
    Application();
    ~Application() override;
    Application(const Application&) = delete;
    Application& operator=(const Application&) = delete;
    /// The program has one; a test makes its own.
    static Application& Current();

    /// Raised between two frames, when the program goes to the background (true) or comes back (false).
    Event<bool> PauseChanged;
    void SetPaused(bool now);
    bool IsPaused() const { return paused; }
    /// Once a frame. A machine that slept with the game in front was left all the same: the pause began when
    /// it fell asleep, and is over now. So it is when only the program was stopped.
    void NoticeSleep();
    /// When the player left: now, while the game is in front.
    DateTime LeftAt() const;

    /// The player closes the window. Whoever listens decides how the game ends; without a listener it ends.
    Event<> CloseRequested;
    void RequestClose();

    /// Ends the program after this frame.
    void Quit(int exitCode = 0);
    bool IsQuitting() const { return quitting; }
    int ExitCode() const { return exitCode; }

    int targetFrameRate = 60;
    bool screenMaySleep = true;

private:
    /// The clock's seconds at one moment.
    struct Look {
        double sinceStart, asleep, real;
    };

    bool paused = false;
    DateTime leftAt;
    std::optional<Look> lastLook;  // by NoticeSleep, since the last pause
    bool quitting = false;
    int exitCode = 0;
    Application* before;
};

}  // namespace engine
