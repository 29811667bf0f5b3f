#include "engine/Application.h"

#include <utility>

namespace engine {

namespace {
Application* current = nullptr;
}

Application::Application() : before(std::exchange(current, this)) {}
Application::~Application() { current = before; }
Application& Application::Current() { return *current; }

void Application::SetPaused(bool now) {
    if (paused == now) return;
    paused = now;
    PauseChanged(now);
}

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
