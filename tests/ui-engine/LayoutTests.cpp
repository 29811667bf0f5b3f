/*
 * Checks how elements described in authored text are placed, grouped and redrawn on a canvas. The
 * tests build a small tree with Show, change it through its objects and mostly compare areas from
 * Units, which are rounded to hundredths so that boxes can be tested for equality. The fixture's
 * 540 by 960 screen shows 1080 by 1920 canvas units, so a Position in pixels is half the number of
 * units. Many reads follow a change without a Frame between them, which tests that places are
 * right as soon as they are asked for.
 */
#include "engine/Numbers.h"
#include "engine/ui/AlphaGroup.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Text.h"
#include "ui-engine/UiTest.h"

namespace engine {
namespace {

using Box = std::vector<float>;

TEST_F(UiTest, ShortPlacesCoverTheExpectedArea) {
    // The numbers are offsets and sizes in canvas units. With "fill 1 2 3 4" the right edge is
    // 1080 - 3 = 1077. With "top 5 40 600 140" the upper edge is 1920 - 40 = 1880 and the left one
    // 540 + 5 - 300 = 245. A pivot names the point of the element that is placed: 0 1 puts its
    // upper left corner at the canvas centre, (540, 960).
    const struct {
        const char* at;
        Box box;  // left, bottom, right, top
    } cases[] = {
        {"fill", {0, 0, 1080, 1920}},
        {"fill 20", {20, 20, 1060, 1900}},
        {"fill 20 10", {20, 10, 1060, 1910}},
        {"fill 1 2 3 4", {1, 2, 1077, 1916}},
        {"center 0 0 100 50", {490, 935, 590, 985}},
        {"center 10 20 100 50", {500, 955, 600, 1005}},
        {"bottom 0 40 600 140", {240, 40, 840, 180}},
        {"top 5 40 600 140", {245, 1740, 845, 1880}},
        {"left 30 0 100 100", {30, 910, 130, 1010}},
        {"right 30 10 100 100", {950, 920, 1050, 1020}},
        {"top-left 30 30 200 100", {30, 1790, 230, 1890}},
        {"bottom-right 30 30 200 100", {850, 30, 1050, 130}},
        {"fill-top 30 120", {0, 1770, 1080, 1890}},
        {"fill-top 30 120 20", {20, 1770, 1060, 1890}},
        {"fill-bottom 0 100 10 30", {10, 0, 1050, 100}},
        {"fill-left 0 100", {0, 0, 100, 1920}},
        {"fill-right 5 100 7", {975, 7, 1075, 1913}},
        {"fill-x 0 100 10", {10, 910, 1070, 1010}},
        {"fill-y 0 100", {490, 0, 590, 1920}},
        {"part 0 0 0.5 1", {0, 0, 540, 1920}},
        {"part 0.5 0 1 0.5 10", {550, 10, 1070, 950}},
        {"center 0 0 100 50 pivot 0 1", {540, 910, 640, 960}},
        {"fill-x 0 100 10 pivot 0 0.5", {10, 910, 1070, 1010}},
    };
    for (const auto& [at, box] : cases)
        EXPECT_EQ(Units(Show("{ \"at\": \"" + std::string(at) + "\" }")), box) << at;
}

TEST_F(UiTest, AnInvalidPlaceIsAFaultAndAnOmittedSizeStaysTheSame) {
    for (const char* at : {"", "bottom", "bottom 1", "middle 0 0 1 1", "fill 1 2 3", "top-top 0 0 1 1",
                           "bottom 0 0 1 x", "fill-side 0 1", "center 0 0 1 1 pivot 2"}) {
        Faults faults;
        ReadNode(Json::Object({{"at", at}}), "Node", "test", faults);
        EXPECT_EQ(faults.size(), 1u) << at;
    }
    // The second place gives no size, so the 60 by 40 of the first one remains and the box ends at
    // 5 + 60 = 65 and 5 + 40 = 45.
    const Object& changed = Show(R"({ "Inner": { "at": "top 0 0 60 40" }, "Inner.at": "bottom-left 5 5" })");
    EXPECT_EQ(Units(*changed.Children()[0]), (Box{5, 5, 65, 45}));
}

TEST_F(UiTest, TheCanvasFitsEveryScreen) {
    const Object& corner = Show(R"({ "at": "top-right 0 0 100 100" })");
    const struct {
        vec2 screen;
        // The smaller of width / 1080 and height / 1920, so that the whole reference area fits:
        // 540 by 1200 gives min(0.5, 0.625) = 0.5.
        float scale;
    } cases[] = {{{1080, 1920}, 1}, {{540, 1200}, 0.5f}, {{1920, 960}, 0.5f}};
    for (const auto& [screen, scale] : cases) {
        Canvas::SetScreenSize(screen);
        const Rect covered = Rectangle::Find(&corner)->OnScreen();
        EXPECT_EQ(covered.to, screen);
        EXPECT_NEAR(covered.from.x, screen.x - 100 * scale, 0.01f);
    }
}

TEST_F(UiTest, ACanvasWithinAnotherIsAsLargeAsTheScreen) {
    const Object& outer = Show(R"({ "at": "fill", "Inner": { "Canvas": {} } })");
    EXPECT_EQ(outer.Get<Rectangle>()->Size(), Canvas::kReference);
    EXPECT_EQ(outer.Children()[0]->Get<Rectangle>()->Size(), Canvas::kReference);
}

TEST_F(UiTest, PlacesAreUpToDateWheneverTheyAreRead) {
    Object& bar = Show(R"({ "at": "left 100 0 200 50 pivot 0 0.5", "Tip": { "at": "right 0 0 10 10" } })");
    Rectangle& place = *bar.Get<Rectangle>();
    const Object& tip = *bar.Find("Tip");
    EXPECT_EQ(Units(tip), (Box{290, 955, 300, 965}));
    // The pivot holds the left edge at 100, so the right edge, and the tip with it, moves to 100 +
    // 400 = 500 units or 250 pixels.
    place.SetSize({400, 50});
    EXPECT_EQ(tip.Position().x, 250) << "the bar grows from its left side and moves the tip (in pixels)";
    bar.SetPosition({10, 20, 5});
    EXPECT_EQ(tip.Position(), vec3(210, 20, 5));
    place.SetAnchoredPosition({0, 0});
    EXPECT_EQ(bar.Position(), vec3(0, 480, 5)) << "SetAnchoredPosition keeps the depth";
    Frame();
    EXPECT_EQ(bar.Position(), vec3(0, 480, 5));
}

TEST_F(UiTest, AnElementCanMoveToAnotherParentAndStayWhereItIs) {
    Object& home = Show(R"({ "at": "top-left 100 100 400 400", "Coin": { "at": "fill 50" } })");
    Object& other = Show(R"({ "at": "bottom 0 0 300 300", "scale": 2 })");
    Object& coin = *home.Find("Coin");
    const Box before = Units(coin);
    // With true, the coin keeps its area on the screen even though the new parent is scaled by 2.
    // The last step leaves the argument out, and the coin lands elsewhere.
    coin.SetParent(&other, true);
    EXPECT_EQ(Units(coin), before);
    Frame();
    EXPECT_EQ(Units(coin), before);
    coin.SetParent(&home, true);
    EXPECT_EQ(Units(coin), before);
    coin.SetParent(&other);
    EXPECT_NE(Units(coin), before);
}

TEST_F(UiTest, AColumnPlacesWhatIsShownInItsOrder) {
    Object& list = Show(R"({ "at": "top-left 0 0 400 0", "FitHeight": true,
        "VerticalGroup": { "Spacing": 10, "Padding": [20, 5], "Stretch": true },
        "A": { "at": "size 100 50" }, "B": { "at": "size 100 70" }, "C": { "at": "size 100 90" },
        "Free": { "at": "fill", "OutsideGroup": true } })");
    Object &a = *list.Find("A"), &b = *list.Find("B"), &c = *list.Find("C");
    const auto top = [](const Object& object) { return 1920 - Units(object)[3]; };
    // Two paddings of 5, heights of 50, 70 and 90 and two gaps of 10 make 240. Free is outside the
    // group and adds nothing.
    EXPECT_EQ(Units(list), (Box{0, 1920 - 240, 400, 1920}));
    EXPECT_EQ(Units(*list.Find("Free")), Units(list));
    EXPECT_EQ(Units(b), (Box{20, 1920 - 135, 380, 1920 - 65}))
        << "the element is as wide as the column without its padding";
    // A hidden element gives up its gap too: 5 + 50 + 10 + 90 + 5 = 160, and C starts at 5 + 50 +
    // 10 = 65.
    b.SetActive(false);
    EXPECT_EQ(top(c), 65);
    EXPECT_EQ(list.Get<Rectangle>()->Size().y, 160);
    b.SetActive(true);
    c.SetSiblingIndex(0);
    EXPECT_EQ((Box{top(c), top(a), top(b)}), (Box{5, 105, 165}));
    a.Get<Rectangle>()->SetSize({100, 20});
    EXPECT_EQ(top(b), 135);
    b.Destroy();
    Frame();
    EXPECT_EQ(list.Get<Rectangle>()->Size().y, 130);
}

// After the sizes and two gaps, 500 - 80 - 10 - 20 = 390 units are left. Weights 2 and 1 split
// them into 260 and 130, which are added to the widths of 0 and 10, so Bar becomes 260 wide and
// End 140.
TEST_F(UiTest, ARowSharesWhatIsLeft) {
    const Object& row = Show(R"({ "at": "bottom-left 0 0 500 100", "HorizontalGroup": { "Spacing": 10 },
        "Icon": { "at": "size 80 80" }, "Bar": { "at": "size 0 20" , "Rectangle.Weight": 2 },
        "End": { "at": "size 10 20", "Rectangle.Weight": 1 } })");
    EXPECT_EQ(Units(*row.Children()[0]), (Box{0, 10, 80, 90}));
    EXPECT_EQ(Units(*row.Children()[1]), (Box{90, 40, 350, 60}));
    EXPECT_EQ(Units(*row.Children()[2]), (Box{360, 40, 500, 60}));
}

TEST_F(UiTest, ChildrenGoBackToTheirPlacesWhenTheirGroupIsSwitchedOff) {
    Object& row = Show(R"({ "at": "bottom-left 0 0 500 100", "HorizontalGroup": {},
        "Icon": { "at": "bottom-left 5 5 80 80" } })");
    const Object& icon = *row.Find("Icon");
    EXPECT_EQ(Units(icon), (Box{210, 10, 290, 90}));
    row.Get<HorizontalGroup>()->SetEnabled(false);
    EXPECT_EQ(Units(icon), (Box{5, 5, 85, 85}));
}

// Three cells take 3 * 100 + 2 * 10 = 320 of the 350 units and a fourth would need 430, so D
// begins a second row. The height is 80 + 10 + 80 = 170.
TEST_F(UiTest, AGridFillsRowsFromTheUpperLeft) {
    Object& grid = Show(R"({ "at": "top-left 0 0 350 0", "FitHeight": true,
        "GridGroup": { "CellSize": [100, 80], "Spacing": [10, 10], "Horizontal": "Left" },
        "A": { "Image": {} }, "B": { "Image": {} }, "C": { "Image": {} }, "D": { "Image": {} } })");
    EXPECT_EQ(grid.Get<Rectangle>()->Size().y, 170);
    EXPECT_EQ(Units(*grid.Find("C")), (Box{220, 1840, 320, 1920}));
    EXPECT_EQ(Units(*grid.Find("D")), (Box{0, 1750, 100, 1830}));
}

TEST_F(UiTest, TextsMakeRoomForThemselves) {
    Object& bubble = Show(R"({ "at": "top-left 0 0 300 0", "FitHeight": true,
        "VerticalGroup": { "Padding": 10, "Stretch": true },
        "Label": { "at": "size 0 0", "FitHeight": true, "Text": { "Text": "Hi", "FontSize": 40 } } })");
    Rectangle& place = *bubble.Get<Rectangle>();
    // Includes 20 units of padding, which the last check takes off before it divides the heights
    // to count lines.
    const float oneLine = place.Size().y;
    EXPECT_GT(oneLine, 40 + 20);
    Text& label = *bubble.Find("Label")->Get<Text>();
    label.SetText("This is certainly too long for one line");
    EXPECT_GT(place.Size().y, oneLine * 1.5f);
    EXPECT_EQ(label.Letters().lines, ToInteger<int>((place.Size().y - 20) / (oneLine - 20) + 0.5f));
}

std::string Translated(std::string_view key) { return "<" + std::string(key) + ">"; }

TEST_F(UiTest, TextsInAGroupShareTheirFontSize) {
    Object& row = Show(R"({ "SharedTextSize": {},
        "Short": { "at": "left 0 0 200 100", "Text": { "Text": "Yes", "FontSize": 50, "SmallestSize": 10 } },
        "Long": { "at": "right 0 0 200 100", "Text": { "Text": "Abbrechen und zurück", "FontSize": 50, "SmallestSize": 10, "Wrap": false } } })");
    const Text& shortOne = *row.Find("Short")->Get<Text>();
    Text& longOne = *row.Find("Long")->Get<Text>();
    const auto size = [](const Text& text) { return text.Letters().letters.front().size; };
    // The short text would fit at 50 but follows the long one, which has to shrink to stay on one
    // line.
    EXPECT_LT(size(shortOne), 30);
    EXPECT_EQ(size(shortOne), size(longOne));
    longOne.SetText("No");
    EXPECT_EQ(size(shortOne), 50);
    longOne.SetText("Abbrechen und zurück");
    row.Find("Long")->SetActive(false);
    EXPECT_EQ(size(shortOne), 50) << "a hidden text doesn't affect the shared size";
}

TEST_F(UiTest, OnlyAuthoredTextsAreTranslated) {
    Text::SetTranslator(Translated);
    Object& label = Show(R"({ "Text": { "Text": "@shop.buy" } })");
    Text& text = *label.Get<Text>();
    EXPECT_EQ(text.GetText(), "<shop.buy>");
    Text::SetTranslator([](std::string_view) { return std::string("Kaufen"); });
    Text::LanguageChanged();
    EXPECT_EQ(text.GetText(), "Kaufen");
    // The translator now answers every key with the same word, so a wrongly translated text would
    // read Kaufen here.
    text.SetText("@player");
    Text::LanguageChanged();
    EXPECT_EQ(text.GetText(), "@player") << "a text that code has set isn't translated";
    // The translator is shared by all texts and would otherwise stay set for later tests. A failed
    // EXPECT doesn't end the test, so this line is still reached.
    Text::SetTranslator(nullptr);
}

TEST_F(UiTest, ACanvasIsPutTogetherAgainOnlyWhenSomethingChanged) {
    Object& panel = Show(R"({ "at": "center 0 0 200 200", "Image": {},
        "Label": { "Text": { "Text": "12" } }, "Off": { "Image": {}, "active": false } })");
    Canvas& shown = *canvas->Get<Canvas>();
    // Prepare also settles the need for a redraw, so the loop below has to ask NeedsRedraw before
    // it counts the quads.
    const auto quads = [&] { return shown.Prepare().Quads(); };
    EXPECT_EQ(quads(), 3);
    EXPECT_FALSE(shown.NeedsRedraw());
    Text& label = *panel.Find("Label")->Get<Text>();
    label.SetText("12");
    panel.Get<Rectangle>()->SetSize({200, 200});
    Frame();
    EXPECT_FALSE(shown.NeedsRedraw()) << "setting the same values needs no redraw";

    // Each case starts from what the one before has left: 1 image and 3 letters make 4, Off makes
    // 5, and without the label's letters 2 remain. The destroyed case must stay last, as the
    // others use the panel.
    const struct {
        const char* what;
        std::function<void()> change;
        int quads;
    } cases[] = {
        {"text", [&] { label.SetText("123"); }, 4},
        {"shown", [&] { panel.Find("Off")->SetActive(true); }, 5},
        {"moved",
         [&] {
             panel.SetPosition({1, 2, 0});
         },
         5},
        {"turned",
         [&] {
             panel.SetLocalRotation(FromEuler({0, 0, 5}));
         },
         5},
        {"order", [&] { panel.Find("Off")->SetSiblingIndex(0); }, 5},
        {"component off", [&] { label.SetEnabled(false); }, 2},
        {"transparent", [&] { panel.Add<AlphaGroup>().SetAlpha(0); }, 0},
        {"destroyed", [&] { panel.Destroy(), Frame(); }, 0},
    };
    for (const auto& [what, change, expected] : cases) {
        change();
        shown.Place().UpdateLayout();
        EXPECT_TRUE(shown.NeedsRedraw()) << what;
        EXPECT_EQ(quads(), expected) << what;
    }
}

}  // namespace
}  // namespace engine
