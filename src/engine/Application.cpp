#include "engine/Application.h"

#include <utility>

#include "engine/Platform.h"

namespace engine {

namespace {
Application* currentApplication = nullptr;
}

Application::Application() : before(std::exchange(currentApplication, this)) {}
Application::~Application() { currentApplication = before; }
Application& Application::Current() { return *currentApplication; }

void Application::SetPaused(bool now) {
    if (paused == now) return;
    if (now) leftAt = TheClock().UtcNow();
    paused = now;
    PauseChanged(now);
}

void Application::NoticeSleep() {
    constexpr double kNap = 1;  // seconds; the two clocks are never read at quite the same moment
    const double before = secondsAsleep.value_or(TheClock().SecondsAsleep());
    secondsAsleep = TheClock().SecondsAsleep();
    const double slept = *secondsAsleep - before;
    if (paused || slept < kNap) return;
    leftAt = TheClock().UtcNow() - TimeSpan::FromSeconds(slept);
    paused = true;
    PauseChanged(true);
    SetPaused(false);
}

DateTime Application::LeftAt() const { return paused ? leftAt : TheClock().UtcNow(); }

void Application::RequestClose() {
    if (CloseRequested.HasListeners())
        CloseRequested();
    else
        Quit();
}

void Application::Quit(int code) {
    quitting = true;
    exitCode = code;
}

}  // namespace engine
