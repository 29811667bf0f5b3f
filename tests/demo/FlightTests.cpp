// The demonstration flight uses every part of the engine at once. Here it flies without a window.

#include <gtest/gtest.h>

#include "engine/contacts/Contacts.h"
#include "engine/graphics/Graphics.h"
#include "engine/graphics/TrailRenderer.h"
#include "engine/input/Input.h"
#include "engine/ui/Button.h"
#include "engine/ui/Interface.h"
#include "engine/ui/ScrollView.h"
#include "support/TestPlatform.h"

namespace engine {
namespace {

/// Counts what the ship flies into.
struct Bumper : Component {
    int begun = 0, ended = 0;
    void OnContact(Collider&, Collider&) override { ++begun; }
    void OnContactEnd(Collider&, Collider&) override { ++ended; }
};

struct Flight : testing::Test {
    Flight() {
        // The layers and the pairs that may touch are defined before the scene with its colliders
        // is loaded.
        Layers::Define({"Player", "Enemy"});
        Contacts::Define({{"Player", "Enemy"}});
        world.Add(graphics);
        world.Add(interface);
        const SceneRequest scene = world.LoadScene("demo");
        while (!scene.IsDone()) Run(1);
    }
    // Moves the platform's clock and the world's time by the same sixtieth of a second, so that
    // neither runs away from the other. Input begins its frame before the world reads it.
    void Run(int frames) {
        for (int i = 0; i < frames; ++i) {
            Input::Current().BeginFrame();
            platform.clock.Advance({kTicksPerSecond / 60});
            world.RunFrame(1 / 60.0f);
        }
    }
    vec2 MiddleOf(const char* path) { return Rectangle::Of(*world.FindObject(path)).OnScreen().Center(); }

    TestPlatform platform;
    Assets assets;
    Graphics graphics;
    Interface interface;
    // Declared last and so destroyed first, while the graphics and the interface that were added
    // to it still exist.
    World world;
};

TEST_F(Flight, TheShipFliesThroughTheRocksOnItsCurve) {
    Object& ship = *world.FindObject("Ship");
    Object& rocks = *world.FindObject("Rocks");
    EXPECT_GE(rocks.GetAllInChildren<Collider>().size(), 200u);
    ship.SetPosition({0, -10, 0});  // down to where the rocks are
    Bumper& bumper = ship.Add<Bumper>();
    const float before = rocks.Position().z;
    float left = 0, right = 0;
    for (int second = 0; second < 24; ++second) {
        Run(60);
        // Looks once a second only, so these are the extremes of 24 samples. Both start at 0, and
        // the ship must really swing to either side to pass.
        left = std::min(left, ship.Position().x);
        right = std::max(right, ship.Position().x);
    }
    EXPECT_LT(left, -7);
    EXPECT_GT(right, 7);
    EXPECT_LT(rocks.Position().z, before - 100);
    EXPECT_GT(bumper.begun, 0);
    EXPECT_GT(bumper.ended, 0);
    // The text after << is evaluated only if the check fails, so front() isn't called on an empty
    // list.
    EXPECT_TRUE(assets.Problems().empty()) << assets.Problems().front().Text();
}

TEST_F(Flight, FingersReachTheLogbook) {
    int clicks = 0;
    world.FindObject("Logbook/Content/Launch")->Get<Button>()->Clicked += Callback<>::Do([&] { ++clicks; });
    Input& input = Input::Current();
    // A tap needs frames to become a click, hence the three that follow. Exactly one click may
    // come of it.
    input.Tap(MiddleOf("Logbook/Content/Launch"));
    Run(3);
    EXPECT_EQ(clicks, 1);

    Object& entry = *world.FindObject("Log/Content/Latin");
    const float before = entry.Position().y;
    const vec2 finger = MiddleOf("Logbook/Content/Log");
    input.PressFinger(1, finger);
    for (int i = 1; i <= 10; ++i) {
        Run(1);
        // Positions are counted from where the finger went down, not from the last move: 8, 16 and
        // so on up to 80, where it is released.
        input.MoveFinger(1, finger + vec2(0, 8.0f * float(i)));
    }
    input.ReleaseFinger(1, finger + vec2(0, 80));
    Run(2);
    // Half of the finger's way is enough, which leaves room for the part of a drag that passes
    // before the list moves.
    EXPECT_GT(entry.Position().y, before + 40) << "the list follows the finger";
}

}  // namespace
}  // namespace engine
