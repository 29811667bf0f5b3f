// How long scripts take: a frame of 60 enemies on their curves, beside working out their curves anew in each
// frame; and the runs of a wave of 16, beside reading its file.

#include <benchmark/benchmark.h>

#include "core/easing/CatmullRom.h"
#include "core/scene/LayerUtil.h"
#include "engine/Template.h"
#include "script/LazySplineIterator.h"
#include "script/StateMachine.h"
#include "support/Allocations.h"
#include "support/TestWorld.h"

using namespace velmora;

namespace {

constexpr int kEnemies = 60;
const std::vector<glm::vec3> kPoints{{-34, 0, 68}, {15, 0, 57},  {-15, 0, 47},
                                     {15, 0, 37},  {-15, 0, 27}, {0, 0, 19}};

void WalkCurves(benchmark::State& state) {
    std::vector<LazySplineIterator> ways(kEnemies, LazySplineIterator(kPoints, 1, 1, 0.5f));
    for (LazySplineIterator& way : ways) way.Increase(1000);  // each stretch is measured
    const size_t before = AllocationCount();
    for (auto _ : state)
        for (LazySplineIterator& way : ways) way.Increase(0.25f);
    state.counters["allocations"] = static_cast<double>(AllocationCount() - before);
}

/// Measures a stretch of 30 steps for each enemy, as who keeps nothing has to.
void MeasureCurves(benchmark::State& state) {
    for (auto _ : state)
        for (int i = 0; i < kEnemies * 30; ++i)
            benchmark::DoNotOptimize(util::CatmullRom::Calc(kPoints[0], kPoints[1], kPoints[2], kPoints[3],
                                                            static_cast<float>(i % 30) / 30, 0.5f));
}

constexpr const char* kWave = "templates/waves/SwarmlingCloud.json";

void MakeRuns(benchmark::State& state) {
    TestPlatform platform;
    util::LayerUtil::DefineLayers();
    engine::Assets assets;
    const auto wave = engine::Assets::Load<engine::Template>("waves/SwarmlingCloud");
    const auto* ships = wave->Root().GetInChildren<statemachine::StateMachine>();
    for (auto _ : state)
        for (int i = 0; i < ships->RepeatCount; ++i)
            benchmark::DoNotOptimize(statemachine::MiniStateMachine::Create(ships->CommandList.Clone()));
}

void ReadFile(benchmark::State& state) {
    engine::Faults faults;
    for (auto _ : state)
        benchmark::DoNotOptimize(
            engine::ReadJsonFile(std::string(SOURCE_DIR "/assets/") + kWave, kWave, faults));
}

BENCHMARK(WalkCurves);
BENCHMARK(MeasureCurves);
BENCHMARK(MakeRuns);
BENCHMARK(ReadFile);

}  // namespace

BENCHMARK_MAIN();
