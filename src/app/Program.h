#pragma once

// The program around the game: opens the window, feeds the frame loop with time and touches, and runs a
// script when one is given. Without a window, the same game runs on simulated time, as fast as it can.

#include <memory>
#include <string>

#include "app/CommandLine.h"
#include "app/LocalBackend.h"
#include "app/ScriptPlayer.h"
#include "app/SensiblePlayer.h"
#include "app/SlowFrames.h"
#include "engine/Application.h"
#include "engine/Assets.h"
#include "engine/Platform.h"
#include "engine/World.h"
#include "engine/graphics/Window.h"
#include "engine/input/Input.h"
#include "engine/web/Web.h"

namespace velmora {

class Program : private ScriptStage, private engine::FrameSystem {
public:
    explicit Program(const CommandLine& commandLine);
    ~Program() override;

    /// The program's exit code.
    int Run();

private:
    struct Systems;

    bool Prepare(std::string& fault);
    bool PreparePlatform(std::string& fault);
    void Poll() override { FindBackend(); }
    void FindBackend();
    void TakeSystemEvents();
    bool KeepGraphics(bool hasSlept);
    float NextFrameTime();
    void WaitForNextFrame(double frameStarted);

    std::optional<glm::vec2> FindControl(const std::string& path) override;
    bool ShowsText(const std::string& text) override;
    std::string TextOf(const std::string& object) override;
    std::string DescribeScreen() override;
    std::string DescribeState() override;
    std::string DescribeFrames() override { return slowFrames.Take(clock->RealSeconds() - programStarted); }
    void Play(float frameSeconds) override { player.Play(frameSeconds); }
    void Watch(float frameSeconds) override { player.Watch(frameSeconds); }
    std::string Diary() override { return player.Diary(); }
    int Sector() override;
    glm::vec2 ToPixels(glm::vec2 reference) override;
    bool SavePicture(const std::string& file) override;
    void Resize(glm::ivec2 pixels) override;
    void StayInBackground(double seconds) override;

    CommandLine commandLine;
    std::unique_ptr<engine::Clock> clock;
    engine::ManualClock* simulated = nullptr;  // the clock of a headless run
    engine::Random random;
    std::unique_ptr<engine::Files> files;
    std::unique_ptr<engine::Window> window;
    engine::Application application;
    std::unique_ptr<engine::Assets> assets;
    std::unique_ptr<Systems> systems;
    std::unique_ptr<engine::World> world;
    std::optional<ScriptPlayer> script;
    SensiblePlayer player;
    LocalBackend localBackend;
    bool knowsBackend = false;
    SlowFrames slowFrames;
    double programStarted = 0;
    double lastFrame = 0;
};

}  // namespace velmora
