// Measures the UI with 10,000 pictures and texts: while nothing changes, when one text changes in each frame,
// and when everything moves. The first must stay far below a millisecond and allocate nothing.

#include <benchmark/benchmark.h>

#include "engine/Template.h"
#include "engine/input/Input.h"
#include "engine/ui/Image.h"
#include "engine/ui/Interface.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Text.h"
#include "support/Allocations.h"
#include "support/TestPlatform.h"

namespace engine {
namespace {

// Builds 100 rows of 99 cells, which makes 10,000 objects with the rows themselves. Each row has
// texts at the indexes 0, 10 and so on to 90, so there are 1,000 texts and 8,900 images.
class FullScreen {
public:
    FullScreen() {
        world.Add(interface);
        Object& root = Object::Create("Canvas");
        canvas = &root.Add<Canvas>();
        for (int row = 0; row < 100; ++row) {
            Object& line = Object::Create("Row", &root);
            // The anchors are shares of the canvas: row 25 reaches from 0.25 to 0.26 of one side
            // and over the whole other side, so a new screen size affects each row.
            Rectangle::Of(line).SetAnchors({0, float(row) / 100}, {1, float(row + 1) / 100});
            line.Add<HorizontalGroup>();
            for (int i = 0; i < 99; ++i) {
                Object& cell = Object::Create("Cell", &line);
                Rectangle& place = Rectangle::Of(cell);
                place.SetAnchors({0, 0}, {0, 0});
                place.SetSize({10, 10});
                if (i % 10 == 0)
                    texts.push_back(&cell.Add<Text>());
                else
                    cell.Add<Image>();
            }
        }
        for (Text* text : texts) text->SetText("12");
        // The first frame has to deal with all the new objects, so it is run here, outside the
        // measured loops.
        Frame();
    }
    /// The CPU's whole work for a frame, without the graphics card.
    void Frame() {
        Input::Current().BeginFrame();
        world.RunFrame(1.0f / 60);
        // Comes after the world's frame, so that it includes what changed in that frame.
        canvas->Prepare();
    }

    TestPlatform platform;
    Assets assets;
    Interface interface;
    // Declared after the interface that it is given, so the world is destroyed first.
    World world;
    Canvas* canvas = nullptr;
    std::vector<Text*> texts;
};

void NothingChanges(benchmark::State& state) {
    FullScreen screen;
    const size_t before = AllocationCount();
    for (auto _ : state) {
        // The text is "12" already, so this checks that setting an equal text costs no more than
        // the limits allow.
        screen.texts[5]->SetText("12");
        screen.Frame();
    }
    state.counters["allocations"] = static_cast<double>(AllocationCount() - before);
}
BENCHMARK(NothingChanges)->Unit(benchmark::kMicrosecond);

void OneTextChanges(benchmark::State& state) {
    FullScreen screen;
    int number = 0;
    for (auto _ : state) {
        // The number is raised before it is tested, so the first frame sets "13" in place of the
        // constructor's "12", and each later frame differs from the one before.
        screen.texts[5]->SetText(++number % 2 ? "13" : "12");
        screen.Frame();
    }
}
BENCHMARK(OneTextChanges)->Unit(benchmark::kMicrosecond);

void EverythingMoves(benchmark::State& state) {
    FullScreen screen;
    float width = 1;
    for (auto _ : state) {
        // The sign flips in each frame, so the width goes 1079, 1081, 1079 and never stays the
        // same for two frames.
        Canvas::SetScreenSize({1080 + (width = -width), 1920});
        screen.Frame();
    }
}
BENCHMARK(EverythingMoves)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine

BENCHMARK_MAIN();
