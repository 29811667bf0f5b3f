// Measures how long an upload takes in the frame in which it starts, where the log's next records are read,
// merged and written into a request, and in the frame in which the response arrives, where the confirmed
// records are replayed. For comparison it also measures only reading the same records.

#include <benchmark/benchmark.h>

#include "actions/InitGameTransactions.h"
#include "actions/SectorTransactions.h"
#include "engine/Digests.h"
#include "engine/Log.h"
#include "engine/web/Web.h"
#include "gamedb/TransactionDB.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/TransactionV1.h"
#include "support/TestPlatform.h"

using namespace velmora::transaction;

namespace {

/// A log as after hours without a connection: one lost boss fight before every `kills` kills.
struct LongLog {
    explicit LongLog(int kills) {
        engine::SetLogLevel(engine::LogLevel::Error);
        engine::RunToEnd(database.Initialize());
        database.ApplyTransaction(InitGameTransaction_v4(1, "<none>", "Linux", "", platform.clock.UtcNow()));
        for (int i = 0; i < 20'000; ++i) {
            if (i % kills == 0) database.ApplyTransaction(BossFailedTransaction(1.5));
            database.ApplyTransaction(KillLevelEnemyTransaction(12.5, true));
        }
    }
    TestPlatform platform;
    TransactionDBManager database;
};

void ReadRecords(benchmark::State& run) {
    LongLog log(static_cast<int>(run.range(0)));
    const auto list = TransactionManager::Instance().GetTransactions(0, 20);
    const uint64_t end = list.back()->DBVersion() + list.back()->DBIncrement();
    for (auto _ : run) {
        auto reader = TransactionManager::Instance().GetTransactionReader();
        while (const auto record = reader.NextRecord())
            if (record->DBVersion() >= end) break;
    }
    run.counters["records"] = static_cast<double>(end);
}

void BuildRequest(benchmark::State& run) {
    LongLog log(static_cast<int>(run.range(0)));
    for (auto _ : run) {
        std::string text;
        for (const auto& record : TransactionManager::Instance().GetTransactions(0, 20))
            text += record->ToJson();
        benchmark::DoNotOptimize(
            engine::UrlEncode({{"transactions", engine::Base64(engine::BytesOf(text))}}));
    }
}

void ReplayConfirmed(benchmark::State& run) {
    LongLog log(static_cast<int>(run.range(0)));
    const auto list = TransactionManager::Instance().GetTransactions(0, 20);
    const uint64_t end = list.back()->DBVersion() + list.back()->DBIncrement();
    for (auto _ : run) {
        TransactionDB acknowledged("ACK");
        auto reader = TransactionManager::Instance().GetTransactionReader();
        while (const auto record = reader.ReadNext())
            if (record->DBVersion() >= end || !acknowledged.applyTransaction(*record, true)) break;
    }
}

BENCHMARK(ReadRecords)->Arg(20)->Arg(5000)->Unit(benchmark::kMicrosecond);
BENCHMARK(BuildRequest)->Arg(20)->Arg(5000)->Unit(benchmark::kMicrosecond);
BENCHMARK(ReplayConfirmed)->Arg(20)->Arg(5000)->Unit(benchmark::kMicrosecond);

}  // namespace

BENCHMARK_MAIN();
