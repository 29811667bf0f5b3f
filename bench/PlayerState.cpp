// Measures serialising and deserialising the data of a player who has come far, compared to the MD5 hash that
// every save computes of them anyway.

#include <benchmark/benchmark.h>

#include "engine/Digests.h"
#include "gamedb/TransactionDB.h"

using velmora::transaction::PlayerState;

namespace {

/// Far beyond a year of daily play.
PlayerState LateGame() {
    PlayerState state;
    for (int i = 0; i < 5000; ++i) {
        const std::string id = "7c0e3f5a-4f0b-4d52-9a55-" + std::to_string(100000000000 + i);
        state.MQMessages.AddMsgId(std::to_string(1700000000 + i) + id);
        state.Statistics.shop.AddBuyedPackage(id);
        if (i >= 1000) continue;
        state.Messages.devMessages.AddMsgId(id);
        state.TutorialData.SetTutorialKey(id, i);
        state.ShipData.fragments.Add(id, i);
        state.Statistics.techsUsed.IncUsedTech(id, i);
    }
    return state;
}

template <class Visit>
void EachPart(PlayerState& state, Visit visit) {
    visit(state.User), visit(state.Inventory), visit(state.ShipData), visit(state.TutorialData);
    visit(state.Statistics), visit(state.Messages), visit(state.MQMessages);
}

void Write(PlayerState& state, engine::Bytes& bytes) {
    bytes.clear();
    DataStream stream(bytes);
    EachPart(state, [&](auto& part) { part.Serialize(stream); });
}

void Writing(benchmark::State& run) {
    PlayerState state = LateGame();
    engine::Bytes bytes;  // reused, since allocating it would take longer than writing
    for (auto _ : run) Write(state, bytes);
}

void Reading(benchmark::State& run) {
    PlayerState state = LateGame();
    engine::Bytes bytes;
    Write(state, bytes);
    for (auto _ : run) {
        PlayerState read;
        DataStream stream{engine::ByteView(bytes)};
        EachPart(read, [&](auto& part) { part.Deserialize(stream); });
        if (stream.Failed() || stream.CanRead()) run.SkipWithError("it doesn't read back");
    }
}

void Digest(benchmark::State& run) {
    PlayerState state = LateGame();
    engine::Bytes bytes;
    Write(state, bytes);
    for (auto _ : run) benchmark::DoNotOptimize(engine::Md5(bytes));
    run.counters["bytes"] = static_cast<double>(bytes.size());
}

BENCHMARK(Writing)->Unit(benchmark::kMicrosecond);
BENCHMARK(Reading)->Unit(benchmark::kMicrosecond);
BENCHMARK(Digest)->Unit(benchmark::kMicrosecond);

}  // namespace

BENCHMARK_MAIN();
