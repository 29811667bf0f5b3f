#pragma once

// The real game from its loading screen on, without a window: its own scenes, its own content, an empty data
// folder.

#include <gtest/gtest.h>

#include "app/ApplicationLifecycle.h"
#include "app/StartSteps.h"
#include "core/config/GlobalConfig.h"
#include "core/scene/InterSceneContext.h"
#include "core/scene/LayerUtil.h"
#include "engine/Application.h"
#include "engine/Log.h"
#include "engine/World.h"
#include "engine/input/Input.h"
#include "engine/ui/Button.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Inventory.h"
#include "gamedb/model/ShipData.h"
#include "gamedb/model/Statistics.h"
#include "rules/GameContext.h"
#include "support/CrashFiles.h"
#include "support/TestPlatform.h"

namespace velmora {

struct StartedGame : testing::Test {
    StartedGame() {
        engine::Platform::Current().files = &files;
        platform.clock.SetRealSeconds(1);  // so no frame's time budget is ever used up
        util::LayerUtil::DefineLayers();
        StartSteps::Begun += noteStep;
        world.LoadScene("boot");
    }
    ~StartedGame() override {
        StartSteps::Begun -= noteStep;
        // The rewards that wait there refer to ship parts that are destroyed with this game.
        util::InterSceneContext::Instance().Clear(util::SceneKeys::IdleRewardFxConfig);
    }

    void Frames(int count = 1, double seconds = 1 / 64.0) {
        for (int i = 0; i < count; ++i) {
            engine::Input::Current().BeginFrame();
            platform.clock.Advance(engine::TimeSpan::FromSeconds(seconds));
            world.Pass(static_cast<float>(seconds));
        }
    }
    template <class Condition>
    void Until(const Condition& isTrue) {
        for (int i = 0; i < 1000; ++i, Frames())
            if (isTrue()) return;
        ADD_FAILURE() << "the awaited condition didn't come true within 1000 frames";
    }
    void Click(const char* name) {
        Until([&] { return world.FindObject(name) != nullptr; });
        if (engine::Object* object = world.FindObject(name)) {
            const engine::Ref<engine::Button> button = object->Get<engine::Button>();
            // Answers that cost something can't be used in their first second.
            for (int i = 0; i < 70 && !button->TouchControl::CanUse(); ++i) Frames();
            button->Click();
        }
        Frames();
    }
    void ConsentAndPlay() {
        Click("AcceptButton");
        Until([&] { return State() == LifecycleState::Level && world.SceneName() == "main"; });
        Frames();
    }
    void Press(void (engine::Input::*key)()) {
        (engine::Input::Current().*key)();
        Frames(2);
    }

    static Lifecycle& Life() { return Lifecycle::Instance(); }
    LifecycleState State() const { return world.Find<Lifecycle>() ? Life().State() : LifecycleState::None; }
    transaction::db::Statistics& Statistics() {
        return const_cast<transaction::db::Statistics&>(database.Statistics());
    }
    transaction::db::Inventory& Inventory() {
        return const_cast<transaction::db::Inventory&>(database.Inventory());
    }
    transaction::db::ShipData& Ship() { return const_cast<transaction::db::ShipData&>(database.ShipData()); }
    int HowOften(const std::string& step) const {
        return static_cast<int>(std::count(steps.begin(), steps.end(), step));
    }

    TestPlatform platform;
    CrashFiles files;  // in memory, which is faster than syncing a real disk
    engine::LogRecorder log;
    engine::Application application;
    engine::Assets assets;
    transaction::TransactionDBManager database;
    GameContext context;
    std::vector<std::string> steps;  // the game's start steps, in the order in which they began
    std::vector<uint64_t> stepFrames;
    engine::World world;

private:
    const engine::Callback<const std::string&> noteStep =
        engine::Callback<const std::string&>::Do([this](const std::string& step) {
            steps.push_back(step);
            stepFrames.push_back(world.FrameNumber());
        });
};

}  // namespace velmora
