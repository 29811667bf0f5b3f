/*
 * Checks the curtains that cover the screen and the registry that finds a canvas by its type. Make
 * writes a small template with the wanted component and a black group and instantiates it, after
 * which CanvasFader and LoadingCanvas are reached through their static Instance. Fades move on as
 * RunFrames advances the time, an eighth of a second per frame.
 */
#include <gtest/gtest.h>

#include "engine/Log.h"
#include "engine/Template.h"
#include "engine/ui/Canvas.h"
#include "support/TestWorld.h"
#include "ui/CanvasContext.h"
#include "ui/CanvasFader.h"
#include "ui/LoadingCanvas.h"

using engine::AlphaGroup;
using engine::Callback;
using engine::Object;

namespace velmora {
namespace {

struct Curtains : testing::Test {
    // The kind serves both as the name of the template and as the component in it, whose
    // canvasGroup refers to the child Black.
    Object& Make(const std::string& kind) {
        test.Author("templates/" + kind + ".json",
                    R"({ "Canvas": {}, ")" + kind + R"(": { "canvasGroup": "Black" },
                                                        "Black": { "AlphaGroup": {} } })");
        return engine::Assets::Load<engine::Template>(kind)->Instantiate();
    }
    Callback<> Note(char what) {
        return Callback<>::Do([this, what] { noted += what; });
    }

    TestWorld test;
    std::string noted;
};

TEST_F(Curtains, ALaterFadeTakesOver) {
    const AlphaGroup& black = *Make("CanvasFader").Find("Black")->Get<AlphaGroup>();
    CanvasFader& fader = *CanvasFader::Instance();
    EXPECT_FALSE(black.Owner().IsActive());
    fader.FadeToBlack(1, Note('a'));
    EXPECT_TRUE(fader.IsBlocking());
    EXPECT_TRUE(black.BlocksTouches);
    test.RunFrames(4);
    EXPECT_EQ(black.Alpha(), 0.5f);
    // The new fade starts from the alpha reached so far and takes its full time from there: one
    // frame is a quarter of 0.5 seconds, so 0.5 falls to 0.375. The callback of the replaced fade
    // is never called.
    fader.FadeToTransparent(0.5f, Note('b'));
    test.RunFrames();
    EXPECT_EQ(black.Alpha(), 0.375f);
    test.RunFrames(4);
    EXPECT_EQ(noted, "b");
    EXPECT_FALSE(fader.IsBlocking());
    EXPECT_FALSE(black.Owner().IsActive());

    // The callback starts the next fade from within the end of this one, and that new fade must
    // survive. After the first frame the alpha is still 1, as the fade back hasn't moved yet.
    fader.FadeToBlack(0, Callback<>::Do([&] { fader.FadeToTransparent(1, Note('c')); }));
    test.RunFrames();
    EXPECT_EQ(black.Alpha(), 1);
    EXPECT_TRUE(fader.IsBlocking());
    test.RunFrames(8);
    EXPECT_EQ(noted, "bc");
}

TEST_F(Curtains, ABlackCurtainLetsTouchesThrough) {
    const AlphaGroup& black = *Make("CanvasFader").Find("Black")->Get<AlphaGroup>();
    CanvasFader::Instance()->FadeToBlack(0.25f);
    test.RunFrames(3);
    EXPECT_TRUE(black.Owner().IsActive());
    // The group lets touches through once the fade is over, while IsBlocking remains true as long
    // as the curtain is black.
    EXPECT_FALSE(black.BlocksTouches);
    EXPECT_TRUE(CanvasFader::Instance()->IsBlocking());
}

TEST_F(Curtains, WaitingForTheStoreBlocksUntilItIsOver) {
    const AlphaGroup& waiting = *Make("LoadingCanvas").Find("Black")->Get<AlphaGroup>();
    // The Ref becomes empty when its object is destroyed: a second canvas removes itself and the
    // first stays the instance.
    const engine::Ref<Object> second = &Make("LoadingCanvas");
    LoadingCanvas& canvas = *LoadingCanvas::Instance();
    canvas.FadeIn(0.25f);
    test.RunFrames(4);
    EXPECT_FALSE(second);
    EXPECT_TRUE(canvas.IsBlocking());
    EXPECT_TRUE(waiting.BlocksTouches);
    canvas.FadeOut(0.25f);
    test.RunFrames(3);
    EXPECT_FALSE(canvas.IsBlocking());
}

TEST_F(Curtains, OnlyTheFirstCanvasOfAKindIsRegistered) {
    Object& first = Object::Create("First");
    auto& canvas = first.Add<engine::Canvas>();
    first.Add<CanvasContext>();
    engine::LogRecorder log;
    Object::Create("Second").Add<CanvasContext>();
    EXPECT_TRUE(log.Has("Duplicate Canvas of Type: MainMenu"));
    EXPECT_EQ(CanvasContext::GetCanvas<engine::Canvas>(CanvasContextType::MainMenu), &canvas);
    // The registered object has no AlphaGroup, and asking for one gives null instead of an error.
    EXPECT_EQ(CanvasContext::GetCanvas<AlphaGroup>(CanvasContextType::MainMenu), nullptr);
    first.Destroy();
    test.RunFrames();
    EXPECT_EQ(CanvasContext::GetCanvas<engine::Canvas>(CanvasContextType::MainMenu), nullptr);
}

}  // namespace
}  // namespace velmora
