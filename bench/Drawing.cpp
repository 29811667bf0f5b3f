// Measures the CPU time for a screen full of rectangles and for laying out text, compared to copying the same
// number of bytes once.

#include <benchmark/benchmark.h>
#include <epoxy/gl.h>

#include <cstring>

#include "engine/graphics/DrawList.h"
#include "engine/graphics/Window.h"

using engine::DrawList;

namespace {

constexpr int kRectangles = 10000;
constexpr size_t kBytesPerRectangle = 112;

void Fill(DrawList& list) {
    list.Clear();
    for (int i = 0; i < kRectangles; ++i) {
        const glm::vec2 corner(i % 100 * 5, i / 100 * 9);
        list.AddRect({corner, corner + 4.0f}, {1, 0.5f, 0, 1});
    }
}

void CopyAsManyBytes(benchmark::State& state) {
    std::vector<char> from(kRectangles * kBytesPerRectangle), to(from.size());
    for (auto _ : state) {
        std::memcpy(to.data(), from.data(), from.size());
        benchmark::ClobberMemory();
    }
}
BENCHMARK(CopyAsManyBytes)->Unit(benchmark::kMicrosecond);

void FillList(benchmark::State& state) {
    DrawList list;
    for (auto _ : state) Fill(list);
}
BENCHMARK(FillList)->Unit(benchmark::kMicrosecond);

void LayOutText(benchmark::State& state) {
    for (auto _ : state)
        benchmark::DoNotOptimize(
            engine::TextLayout::Make("Your ship deals <color=#ffd060>1.25K</color> damage.", {}, {300, 0}));
}
BENCHMARK(LayOutText)->Unit(benchmark::kMicrosecond);

/// Draws an unchanged list. Measures only the calls themselves: glFinish, which waits for the driver, isn't
/// timed.
void DrawUnchangedList(benchmark::State& state) {
    std::string fault;
    const auto window = engine::Window::Open({"bench", 32, 32}, fault);
    if (!window) return state.SkipWithError(fault.c_str());
    DrawList list;
    Fill(list);
    list.Draw(32, 32);
    for (auto _ : state) {
        list.Draw(32, 32);
        state.PauseTiming();
        glFinish();
        state.ResumeTiming();
    }
}
BENCHMARK(DrawUnchangedList)->Unit(benchmark::kMicrosecond)->Iterations(300);

}  // namespace

BENCHMARK_MAIN();
