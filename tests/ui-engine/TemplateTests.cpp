/*
 * Tests the interface templates that ship as assets. One test loads each file of the kit and turns
 * the faults that Assets has collected into failures, and the others put the demo on the canvas,
 * where they find controls and texts through ScreenReader, send touches by pixel and check that
 * texts fit.
 */
#include <filesystem>

#include "engine/ui/Button.h"
#include "engine/ui/ScreenReader.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "ui-engine/UiTest.h"

namespace engine {
namespace {

TEST_F(UiTest, TheWholeKitLoads) {
    for (const auto& file : std::filesystem::directory_iterator(SOURCE_DIR "/assets/templates/ui"))
        EXPECT_TRUE(Assets::Load<Template>("ui/" + file.path().stem().string())) << file.path();
    for (const Fault& fault : assets.Problems()) ADD_FAILURE() << fault.Text();
}

TEST_F(UiTest, TheDemoCanBePlayed) {
    Object& demo = Assets::Load<Template>("ui/Demo")->Instantiate(canvas);
    Frame();
    int closed = 0;
    demo.Find("Window/CloseButton")->Get<Button>()->Clicked += Callback<>::Do([&] { ++closed; });
    // ASSERT_TRUE returns only from this lambda, so when a control isn't found the tap is left out
    // and the test goes on to its next check.
    const auto tap = [&](const char* control) {
        const auto pixel = ScreenReader::FindControl(control);
        ASSERT_TRUE(pixel) << control << " among\n" << ScreenReader::Describe();
        Tap(*pixel);
    };
    tap("Window/CloseButton");
    EXPECT_EQ(closed, 1);
    tap("Sound/On");
    EXPECT_FALSE(world.FindObject("Sound/On")->Get<Toggle>()->IsOn());
    EXPECT_FALSE(ScreenReader::FindControl("Locked"));
    EXPECT_FALSE(ScreenReader::FindControl("Button"));

    for (const char* text : {"120 credits to", "Соберите кредиты", "엔진을 수리하세요"})
        EXPECT_TRUE(ScreenReader::Shows(text)) << text;
    EXPECT_FALSE(ScreenReader::Shows("<color"));

    ScrollView& list = *world.FindObject("List/Entries")->Get<ScrollView>();
    const vec2 middle = Middle(list.Owner());
    Drag(middle, middle + vec2(0, 150));
    // One second at the default frame length, in which the list can come to rest before its
    // position is compared with exactly 0.
    for (int i = 0; i < 60; ++i) Frame();
    EXPECT_EQ(list.VerticalPosition(), 0);
}

TEST_F(UiTest, TextsStayInTheirPlaces) {
    Object& demo = Assets::Load<Template>("ui/Demo")->Instantiate(canvas);
    Frame();
    demo.ForEachInChildren<Text>([](const Text& text) {
        const vec2 room = text.Place().Size() + vec2(1);
        const vec2 size = text.Letters().size;
        EXPECT_TRUE(size.x <= room.x && size.y <= room.y) << text.GetText() << size.x << " " << room.x;
    });
}

}  // namespace
}  // namespace engine
