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
    /// Called once a frame. If the machine slept, or the process was stopped, while the game was in front,
    /// this raises the missing pause afterwards: it began with the sleep, and ends now. Returns whether there
    /// was a sleep, also for a game in the background.
    bool NoticeSleep();
    /// When the player left the game; the current time while the game is in front.
    DateTime LeftAt() const;

    /// Raised when the player closes the window. A listener decides how the game ends; without one it quits.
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
    struct ClockReadings {
        double sinceStart, asleep, real;
    };

    bool paused = false;
    DateTime leftAt;
    std::optional<ClockReadings> lastReadings;  // at the last NoticeSleep; none after a pause
    bool quitting = false;
    int exitCode = 0;
    Application* before;
};

}  // namespace engine
