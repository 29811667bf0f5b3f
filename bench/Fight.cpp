// Measures a frame of the busiest fight that the game should ever show: 60 moving enemies, about 500 shots
// that follow their targets and hit them, and 12 beams. The first benchmark draws nothing; the second one
// also draws the fight and counts its draw calls.

#include <benchmark/benchmark.h>

#include <bit>

#include "combat/enemies/EnemyManager.h"
#include "combat/lasers/LaserRay.h"
#include "combat/weapons/BurstProjectileWeapon.h"
#include "core/pools/PooledObjectManager.h"
#include "core/scene/LayerUtil.h"
#include "core/time/TimeManager.h"
#include "engine/graphics/DrawCalls.h"
#include "engine/graphics/Graphics.h"
#include "engine/graphics/Window.h"
#include "script/CommandGroupHandler.h"
#include "support/Allocations.h"
#include "support/OpenGate.h"
#include "support/TestPlatform.h"

namespace velmora {
namespace {

constexpr float kFrame = 1 / 60.0f;
constexpr double kEndless = 1e15;

struct Fight {
    Fight() {
        platform.clock.SetRealSeconds(0);  // time budgets never run out, so every machine does the same work
        engine::Platform::Current().assetFolder = SOURCE_DIR "/assets";
        util::LayerUtil::DefineLayers();
        world.Add(graphics);
        assets.AddFolder("bench", SOURCE_DIR "/bench");
        Load("space/LevelBackground")->Instantiate();
        engine::Object& ship = engine::Object::Create("Ship");
        ship.SetLayer(engine::Layers::Id("Player"));
        ship.Add<engine::Collider>().Radius = 2;
        Destructible::Player = &ship.Add<Destructible>();
        Destructible::Player->SetMaxHealth(kEndless);
        for (int gun = 0; gun < 8; ++gun)
            PooledObjectManager::Instance().GetObject(Load("bench/Battery"), {gun - 4, 0, 2});

        for (int beam = 0; beam < 12; ++beam) {
            auto& object =
                *PooledObjectManager::Instance().GetObject(Load("lasers/PlayerRay"), {beam * 3 - 18, 0, -5});
            object.Get<LaserRay>()->SetDamage(1, false);
            object.Get<LaserRay>()->Activate();
        }

        // Fill the pools now, so that they don't grow during the measurement.
        PooledObjectManager::Instance().Prefetch(
            {{Load("ship/shots/Bullet"), 400}, {Load("projectiles/Shot"), 400}});
        handler.ActivateGroup(Load("bench/Battle"));
        for (int frame = 0; frame < 300; ++frame) {
            Run();
            for (Enemy* enemy : EnemyManager::Instance().GetAll()) Prepare(*enemy);
        }
        for (int frame = 0; frame < 1200; ++frame) Run();  // until the pools no longer grow
    }
    static std::shared_ptr<engine::Template> Load(const char* path) {
        return engine::Assets::Load<engine::Template>(path);
    }
    static void Prepare(Enemy& enemy) {
        enemy.Destructible().SetMaxHealth(kEndless);
        auto* gun = enemy.Owner().GetInChildren<BurstProjectileWeapon>();
        gun->ReloadTime = 0;
        gun->BurstDelay = 0.3f;
    }
    void Run() {
        platform.clock.Advance(engine::TimeSpan::FromSeconds(kFrame));
        world.RunFrame(kFrame);
    }
    static double Shots() {
        double shots = 0;
        for (const char* pool : {"Bullet", "Shot"})
            for (const auto& shot : PooledObjectManager::Instance().Owner().Find(pool)->Children())
                shots += shot->IsActiveSelf();
        return shots;
    }

    /// A hash of the exact world matrices of all objects. An optimisation must not change it, since the fight
    /// must stay the same.
    static std::string Fingerprint() {
        const engine::Object* top = &PooledObjectManager::Instance().Owner();
        while (top->Parent()) top = top->Parent();
        uint32_t hash = 0;
        top->ForEachInChildren<engine::Component>([&](const engine::Component& component) {
            const engine::mat4& place = component.Owner().Matrix();
            for (int i = 0; i < 16; ++i)
                hash = hash * 16777619 ^ std::bit_cast<uint32_t>(place[i / 4][i % 4]);
        });
        return "places " + std::to_string(hash);
    }

    TestPlatform platform;
    engine::Assets assets;
    engine::Graphics graphics;  // needed for particle effects to end
    engine::World world;
    OpenGate gate;
    statemachine::CommandGroupHandler handler;
};

void ThickFight(benchmark::State& state) {
    Fight fight;
    state.SetLabel(Fight::Fingerprint());
    const size_t before = AllocationCount();
    for (auto _ : state) fight.Run();
    state.counters["allocations/frame"] = benchmark::Counter(static_cast<double>(AllocationCount() - before),
                                                             benchmark::Counter::kAvgIterations);
    state.counters["enemies"] = static_cast<double>(EnemyManager::Instance().GetAll().size());
    state.counters["shots"] = Fight::Shots();
}
BENCHMARK(ThickFight)->Unit(benchmark::kMillisecond);

/// Without the UI, which adds draw calls of its own.
void ThickFightInAWindow(benchmark::State& state) {
    std::string fault;
    Fight fight;
    const auto window = engine::Window::Open({"bench", 540, 960}, fault);
    if (!window) return state.SkipWithError(fault.c_str());
    for (int frame = 0; frame < 200; ++frame) fight.Run();  // until everything was drawn once
    const size_t before = engine::DrawCalls::Count(), allocations = AllocationCount();
    for (auto _ : state) fight.Run();
    state.counters["allocations/frame"] = benchmark::Counter(
        static_cast<double>(AllocationCount() - allocations), benchmark::Counter::kAvgIterations);
    state.counters["draw calls/frame"] = benchmark::Counter(
        static_cast<double>(engine::DrawCalls::Count() - before), benchmark::Counter::kAvgIterations);
    state.counters["shots"] = Fight::Shots();
}
BENCHMARK(ThickFightInAWindow)->Unit(benchmark::kMillisecond)->Iterations(60);

}  // namespace
}  // namespace velmora

BENCHMARK_MAIN();
