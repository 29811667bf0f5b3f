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
    lastReadings.reset();
    PauseChanged(now);
}

bool Application::NoticeSleep() {
    constexpr double kNap = 1;            // seconds; less may come from reading the clocks one by one
    constexpr double kLongestFrame = 60;  // real seconds; a longer one means a stopped process
    const Clock& clock = TheClock();
    const ClockReadings now{clock.SinceStart(), clock.SecondsAsleep(), clock.RealSeconds()};
    const ClockReadings last = std::exchange(lastReadings, now).value_or(now);
    const bool wasStopped = now.real - last.real > kLongestFrame;
    const double slept = now.asleep - last.asleep + (wasStopped ? now.sinceStart - last.sinceStart : 0);
    if (slept < kNap) return false;
    if (paused) return true;
    leftAt = TheClock().UtcNow() - TimeSpan::FromSeconds(slept);
    paused = true;
    PauseChanged(true);
    SetPaused(false);
    return true;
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
