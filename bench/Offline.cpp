// Measures the calculation of the earnings for eight hours away. It takes longest right after a jump, when
// the ship is far stronger than its enemies and passes the most sectors, and is shortest for a ship that is
// stopped early.

#include <benchmark/benchmark.h>

#include "engine/Assets.h"
#include "engine/Log.h"
#include "gamedb/TransactionDBManager.h"
#include "rules/OfflineSimulator.h"
#include "rules/PlayerFacts.h"
#include "rules/SectorBalancing.h"
#include "support/TestPlatform.h"

using namespace velmora;

namespace {

struct Game {
    Game() {
        engine::SetLogLevel(engine::LogLevel::Error);
        RunToEnd(balancing::SectorBalancing::Instance().InitCo());
    }
    TestPlatform platform;
    engine::Assets assets;
    transaction::TransactionDBManager database;
    PlayerFacts facts;
};

void EightHours(benchmark::State& run, double damage) {
    int sectors = 0;
    for (auto _ : run) {
        OfflineSimulator away;
        away.SetSectorData(1, 5000, 5);
        away.SetShipData(damage, damage);
        away.SetTemporaryBoostData(TemporaryBoostType::HyperDrive, 8 * 3600);
        away.Simulate(8 * 3600);
        sectors = away.CurrentSector();
    }
    run.counters["sectors"] = sectors;
}

BENCHMARK_CAPTURE(EightHours, StoppedEarly, 1e4)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(EightHours, NeverStopped, 1e300)->Unit(benchmark::kMicrosecond);

}  // namespace

int main(int count, char** words) {
    Game game;
    benchmark::Initialize(&count, words);
    benchmark::RunSpecifiedBenchmarks();
}
