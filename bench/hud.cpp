// What the instruments of a fight cost the processor in a frame: while nothing happens, which must stay below
// a millisecond and allocate nothing, and with 100 numbers, 40 flying icons and 30 health bars, below four.

#include <benchmark/benchmark.h>

#include "combat/FightHud.h"
#include "combat/enemies/Enemy.h"
#include "screens/hud/HudParticleManager.h"
#include "support/Allocations.h"
#include "support/HudStage.h"

namespace velmora {
namespace {

struct Instruments : HudStage {
    Instruments() {
        Show("hud/FightLayer");
        Show("hud/Hud");
        Show("hud/IconLayer");
        Picture(400);
    }
    /// All the processor does for a frame; only the graphics card is missing.
    void Picture(int count = 1) {
        while (count-- > 0) {
            Frame(1, 1.0f / 60);
            for (engine::Canvas* canvas : engine::Canvas::All())
                if (canvas->IsOld()) canvas->Prepare();
        }
    }
};

void NothingHappens(benchmark::State& state) {
    Instruments hud;
    const size_t before = AllocationCount();
    for (auto _ : state) hud.Picture();
    state.counters["allocations"] = static_cast<double>(AllocationCount() - before);
}
BENCHMARK(NothingHappens)->Unit(benchmark::kMicrosecond);

void TheHeightOfTheFight(benchmark::State& state) {
    Instruments hud;
    const auto icon = engine::Assets::Load<engine::Template>("hud/FlyingCredits");
    std::vector<Enemy*> enemies;
    for (int i = 0; i < 30; ++i) {
        auto& object = engine::Object::Create("Enemy");
        object.SetPosition({i - 15, 0, 2 * i});
        enemies.push_back(&object.Add<Enemy>());
        FightHud::Current->AddEnemyHealthBar(*enemies.back());
    }
    int frame = 0;
    for (auto _ : state) {
        // Numbers live for 0.8 seconds and icons for about 0.7, so these keep up 100 and 40 of them.
        for (int i = 0; i < 2 + frame % 2; ++i)
            FightHud::Current->AddDamageText({0, 0, 20}, 1000 + frame, false);
        if (frame % 42 == 0)
            ui::HudParticleManager::Instance()->SpawnParticles(icon, {540, 960, 0}, 40,
                                                               HudPositionType::CreditsUI, nullptr, {});
        for (Enemy* enemy : enemies) {
            enemy->Owner().SetPosition(enemy->Owner().Position() +
                                       engine::vec3(frame % 2 ? 0.1f : -0.1f, 0, 0));
            enemy->Destructible().DamageReceived();
        }
        hud.Picture();
        ++frame;
    }
    int quads = 0;
    for (engine::Canvas* canvas : engine::Canvas::All()) quads += canvas->Prepare().Quads();
    state.counters["quads"] = quads;
}
BENCHMARK(TheHeightOfTheFight)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace velmora

BENCHMARK_MAIN();
