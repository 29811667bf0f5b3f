// Measures the CPU time of the HUD with its layout, but without the graphics card: a frame in which nothing
// happens, a frame with more numbers, icons and health bars than any fight shows, and the opening of each
// menu. The counters show what mustn't grow meanwhile: allocations, and the objects in the pools.

#include <benchmark/benchmark.h>

#include <chrono>
#include <ctime>
#include <thread>

#include "combat/FightHud.h"
#include "combat/enemies/EnemyManager.h"
#include "core/pools/PooledObjectManager.h"
#include "engine/Platform.h"
#include "engine/graphics/PictureFiles.h"
#include "engine/graphics/Window.h"
#include "engine/ui/Canvas.h"
#include "level/LevelHud.h"
#include "screens/Hud.h"
#include "support/Allocations.h"
#include "support/Hits.h"
#include "ui/ScreenController.h"

namespace velmora {
namespace {

using engine::Object;

struct Instruments : Hud {
    Instruments() {
        EnemyManager::Instance().Reset();
        Show("screens/layers/Menu");
        Show("hud/FightLayer");
        Show("hud/Hud");
        Show("hud/IconLayer");
        for (const auto& root : test.world.Roots())
            if (auto* canvas = root->Get<engine::Canvas>()) canvases.push_back(canvas);
        for (int i = 0; i < 60; ++i) Run();
    }
    void TestBody() override {}

    void Run() {
        Frame(1, 1 / 64.0f);
        for (engine::Canvas* canvas : canvases) canvas->Draw();
    }
    /// The number of all objects, active or not.
    double Objects() const {
        int count = 0;
        const std::function<void(const Object&)> add = [&](const Object& object) {
            ++count;
            for (const auto& child : object.Children()) add(*child);
        };
        for (const auto& root : test.world.Roots()) add(*root);
        return count;
    }

    std::vector<engine::Canvas*> canvases;
};

int Active(const Object& layer) {
    return static_cast<int>(
        std::ranges::count_if(layer.Children(), [](const auto& child) { return child->IsActiveSelf(); }));
}

void Report(benchmark::State& state, size_t allocationsBefore) {
    state.counters["allocations/frame"] = benchmark::Counter(
        static_cast<double>(AllocationCount() - allocationsBefore), benchmark::Counter::kAvgIterations);
}

void IdleFrame(benchmark::State& state) {
    Instruments hud;
    const size_t before = AllocationCount();
    for (auto _ : state) hud.Run();
    Report(state, before);
}
BENCHMARK(IdleFrame)->Unit(benchmark::kMicrosecond);

void ThickestMoment(benchmark::State& state) {
    Instruments hud;
    const auto target = hud.AuthorTemplate("Target", R"({
        "layer": "Enemy", "Prefetchable": { "Id": "Target" }, "Enemy": {}, "Collider": { "Radius": 1 } })");
    for (int i = 0; i < 30; ++i) {
        auto* enemy = PooledObjectManager::Instance().GetObject(target, {i - 15, 0, i})->Get<Enemy>();
        enemy->Destructible().SetMaxHealth(1e9);
        FightHud::Current->AddEnemyHealthBar(*enemy);
        Hit(enemy->Destructible(), 1000);
    }
    const Object& numbers = hud.Find("FightLayer/Damage");
    const Object& icons = hud.Find("IconLayer");
    const auto icon = engine::Assets::Load<engine::Template>("hud/FlyingCredits");
    double fewest = 1e9;
    const auto fill = [&] {
        const engine::vec3 place{0, 0, 10};
        for (int n = Active(numbers); n < 100; ++n)
            FightHud::Current->AddDamageText(place, 1000 + n, n % 9 == 0);
        if (const int n = Active(icons); n < 40)
            FlyingIcons::Current->SpawnParticles(icon, place, 40 - n, HudPositionType::CreditsUI);
    };
    for (int i = 0; i < 200; ++i) fill(), hud.Run();
    const size_t before = AllocationCount();
    for (auto _ : state) {
        fill();
        fewest = std::min(fewest, static_cast<double>(Active(numbers)));
        hud.Run();
    }
    Report(state, before);
    state.counters["numbers"] = fewest;
    state.counters["icons"] = Active(icons);
    state.counters["bars"] = Active(hud.Find("FightLayer/HealthBars"));
}
BENCHMARK(ThickestMoment)->Unit(benchmark::kMillisecond);

/// The CPU time of the main thread, which doesn't depend on what else runs on the machine.
double BusyMilliseconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

/// Renders all vector pictures in advance, as the game does during its intro.
void DrawPicturesAhead() {
    static const bool done = [] {
        engine::PictureFiles::DrawAhead(engine::Platform::Current().assetFolder + "/pictures");
        std::this_thread::sleep_for(std::chrono::seconds(4));
        return true;
    }();
    benchmark::DoNotOptimize(done);
}

/// Measures the time from the call until the menu is drawn. The first time is reported separately, since it
/// includes reading the template and uploading the pictures to the graphics card.
void OpenMenu(benchmark::State& state, const std::string& menu) {
    std::string fault;
    const auto window = engine::Window::Open({"bench", 32, 64}, fault);
    if (!window) return state.SkipWithError(fault.c_str());
    Instruments hud;
    DrawPicturesAhead();
    ScreenController& layer = *ScreenController::MenuInstance();
    double objects = 0, first = 0;
    for (auto _ : state) {
        const double begun = BusyMilliseconds();
        layer.PushScreen(engine::Assets::Load<engine::Template>(menu));
        hud.Run();
        state.PauseTiming();
        if (first == 0) first = BusyMilliseconds() - begun;
        layer.PopScreen();
        hud.Run();
        if (objects == 0) objects = hud.Objects();
        state.ResumeTiming();
    }
    state.counters["first time, ms"] = first;
    state.counters["objects"] = objects;
    state.counters["objects at the end"] = hud.Objects();
}
/// All menus that the HUD and the game menu can open.
const bool kMenus = [] {
    for (const char* menu :
         {"UpgradeMenu", "AbilityMenu", "GameMenu", "DarkMatterShop", "BoosterShop", "MineralShop",
          "PremiumShop", "Research", "Inventory", "Achievements", "EliteBosses", "Mailbox", "Friends",
          "RaffleWheel", "DailyRaffle", "FreeCrystals", "Options", "Languages", "Promotions"})
        benchmark::RegisterBenchmark(menu, OpenMenu, "screens/" + std::string(menu))
            ->Unit(benchmark::kMillisecond)
            ->Iterations(200);
    return true;
}();

}  // namespace
}  // namespace velmora

BENCHMARK_MAIN();
