/*
 * Draws lists of sprites, rectangles and text into a real window and compares single pixels with
 * what the geometry predicts. A DrawList is filled first, with transform, clip and tint applying
 * to what is added after them, and Draw() then sends it all to OpenGL. Positions count from the
 * lower left corner with y upwards, in the list as well as in window.At(). Steps() tells how many
 * draw steps the list takes, which shows whether sprites and text were batched.
 */
#include "engine/graphics/DrawList.h"

#include <epoxy/gl.h>

#include <filesystem>
#include <fstream>

#include "TestWindow.h"
#include "engine/Log.h"
#include "support/TestPlatform.h"

using namespace engine;

namespace {

const glm::vec4 kRed{1, 0, 0, 1}, kGreen{0, 1, 0, 1}, kBlack{0, 0, 0, 1};

/// Red left half, green right half; the upper half darker.
std::shared_ptr<Texture> TwoColors(int side) {
    // Row 0 is the top of the picture, so the darker half shows whether it was drawn upright. 128
    // of 255 gives the 0.5 that the tests look for.
    Pixels pixels(side, side);
    for (int y = 0; y < side; ++y)
        for (int x = 0; x < side; ++x) {
            const uint8_t bright = y < side / 2 ? 128 : 255;
            uint8_t* pixel = pixels.At(x, y);
            pixel[x < side / 2 ? 0 : 1] = bright;
            pixel[3] = 255;
        }
    return std::make_shared<Texture>(std::move(pixels));
}

void Clear() {
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
}

}  // namespace

TEST(DrawList, ShowsPicturesUprightAndCutByTheirFill) {
    TestWindow window(200, 200);
    const Sprite sprite(TwoColors(32));
    DrawList list;
    list.AddSprite(sprite, {{0, 100}, {100, 200}});
    // Three quarters of 100 to 200 end at x = 175, so 170 is still painted and 180 is not.
    list.AddSprite(sprite, {{100, 100}, {200, 200}}, glm::vec4(1), {Fill::Way::FromLeft, 0.75f});
    list.AddSprite(sprite, {{0, 0}, {100, 100}}, glm::vec4(1), {Fill::Way::Clockwise, 0.25f});
    // Starts at 90, the right side, and turns 0.625 * 360 = 225 degrees against the clock: over
    // the top at 90 and the left at 180 to the lower left corner.
    list.AddSprite(sprite, {{100, 0}, {200, 100}}, glm::vec4(1), {Fill::Way::Counterclockwise, 0.625f, 90});
    Clear();
    list.Draw(200, 200);
    window.Take("fills.png");
    // Fills are cut by geometry within the batch, so four sprites of one texture still need a
    // single step.
    EXPECT_EQ(list.Steps(), 1);

    EXPECT_EQ(window.At(25, 125), kRed);
    EXPECT_NEAR(window.At(25, 175).r, 0.5f, 0.01f);
    EXPECT_EQ(window.At(75, 125), kGreen);
    EXPECT_EQ(window.At(170, 125), kGreen);
    EXPECT_EQ(window.At(180, 125), kBlack);
    // A quarter clockwise from the top is the upper right one.
    EXPECT_NEAR(window.At(95, 95).g, 0.5f, 0.01f);
    EXPECT_NEAR(window.At(55, 55).g, 0.5f, 0.01f);
    EXPECT_EQ(window.At(95, 45), kBlack);
    EXPECT_EQ(window.At(45, 95), kBlack);
    // From the right side over the top and the left, to the lower left corner.
    EXPECT_GT(window.At(195, 55).g, 0.4f);
    // The centre is (150, 50) and the cut runs along the diagonal to the lower left. (105, 10)
    // lies just before it and (110, 5) just behind it.
    EXPECT_EQ(window.At(105, 10), kRed);
    EXPECT_EQ(window.At(110, 5), kBlack);
    EXPECT_EQ(window.At(195, 45), kBlack);
}

TEST(DrawList, KeepsTheCornersOfABorderedSprite) {
    TestWindow window(200, 200);
    Sprite sprite(TwoColors(32));
    // Eight of the 32 pixels on each side keep their size, and only the 16 between them are
    // stretched.
    sprite.border = {8, 8, 8, 8};
    DrawList list;
    list.AddSprite(sprite, {{0, 100}, {200, 200}});
    list.AddSprite(sprite, {{0, 0}, {8, 80}});  // narrower than both sides of its border
    Clear();
    list.Draw(200, 200);
    window.Take("sliced.png");
    // The middle pixels 8 to 24 are stretched over 8 to 192, so the colours still meet at x = 100.
    EXPECT_EQ(window.At(80, 104), kRed);
    EXPECT_EQ(window.At(120, 104), kGreen);
    // The two sides need 16 but have 8, so they must share the width: red at 1, green at 6, and
    // nothing painted beyond the edge at 9.
    EXPECT_EQ(window.At(1, 10), kRed);
    EXPECT_EQ(window.At(6, 10), kGreen);
    EXPECT_EQ(window.At(9, 10), kBlack);
}

TEST(DrawList, ClipsTintsAndTransforms) {
    TestWindow window(200, 200);
    DrawList list;
    // Doubles everything and moves it 20 to the right: x becomes 2x + 20 and y becomes 2y. The
    // clips pass through it too.
    list.SetTransform({2, 0, 0, 2, 20, 0});
    list.PushClip({{0, 0}, {50, 50}});
    // A nested clip can only narrow the outer one. In x, 25 to 500 within 0 to 50 leaves 25 to 50,
    // which is 70 to 120 in the window.
    list.PushClip({{25, -100}, {500, 500}});
    list.AddRect({{0, 0}, {100, 100}}, kRed);
    list.PopClip();
    list.AddRect({{0, 0}, {10, 10}}, kGreen);
    list.PopClip();
    list.SetTint({1, 1, 1, 0.5f});
    // Lies above the outer clip's y = 50, so it shows only if the second PopClip() removed that
    // clip too. Half its alpha over black gives 0.5.
    list.AddRect({{0, 60}, {10, 70}}, kGreen);
    Clear();
    list.Draw(200, 200);
    window.Take("clips.png");
    EXPECT_EQ(window.At(71, 50), kRed);
    EXPECT_EQ(window.At(69, 50), kBlack);
    EXPECT_EQ(window.At(121, 50), kBlack);
    EXPECT_EQ(window.At(30, 10), kGreen);
    EXPECT_NEAR(window.At(30, 130).g, 0.5f, 0.01f);
}

TEST(DrawList, ManySpritesAndTextsTakeOneStepAndSurviveANewWindow) {
    TestPlatform platform;
    std::filesystem::create_directories(platform.folder + "/pictures");
    Platform platformWithPictures = Platform::Current();
    // Points the assets at the test's own folder. The scope has to be in place before the pictures
    // are loaded.
    platformWithPictures.assetFolder = platform.folder;
    PlatformScope scope(platformWithPictures);
    for (int i = 0; i < 20; ++i)
        std::ofstream(platform.folder + "/pictures/" + std::to_string(i) + ".svg")
            << "<svg xmlns='http://www.w3.org/2000/svg' width='64' height='48' data-border=\"4 5 6 7\">"
               "<rect width='64' height='48' fill='#ff0000'/></svg>";
    Assets assets;
    DrawList list;
    for (int i = 0; i < 20; ++i) {
        const auto sprite = Assets::Load<Sprite>(std::to_string(i));
        ASSERT_TRUE(sprite);
        EXPECT_EQ(sprite->Size(), glm::vec2(64, 48));
        // The fourth number of data-border is the top.
        EXPECT_EQ(sprite->border.top, 7);
        list.AddSprite(*sprite, {{0, i * 10}, {60, i * 10 + 10}});
        list.AddText(TextLayout::Make("Level 가", {}), {60, i * 10});
    }
    // Twenty separate pictures and the text, including a Korean letter, must share one texture for
    // this to hold.
    EXPECT_EQ(list.Steps(), 1);
    for (int i = 0; i < 2; ++i) {
        // Each round has its own window, and the first one closes before the second opens. The
        // same list must draw again although the first window's textures are gone.
        TestWindow window(200, 200);
        Clear();
        list.Draw(200, 200);
        window.Take("atlas.png");
        // Sprite 10 covers y from 100 to 110.
        EXPECT_EQ(window.At(30, 105), kRed);
        // Counts bright pixels to the right of the sprites, since the exact shapes of the letters
        // depend on the font.
        EXPECT_GT(window.CountBrighter(60, 0, 200, 200, 0.9f), 300);
    }
    LogRecorder log;
    EXPECT_FALSE(Assets::Load<Sprite>("none"));
    EXPECT_TRUE(log.Has("no picture"));
}
