/*
 * Checks how text is measured, broken into lines, shrunk and coloured, mostly on the letters that
 * TextLayout::Make returns, without a window. LinesOf turns a layout into a string that shows its
 * breaks, and WidthOf measures a text in one line. Boxes are mostly given as multiples of such
 * widths, so the expected breaks don't hang on the font's exact measures. The tests that draw open
 * a window, clear it themselves, draw through a DrawList and count bright pixels.
 */
#include <epoxy/gl.h>

#include "TestWindow.h"
#include "engine/Object.h"
#include "engine/graphics/DrawList.h"
#include "engine/graphics/TextLayout.h"

using namespace engine;

namespace {

/// The text's lines as the layout broke them, with a bar between.
std::string LinesOf(const TextLayout& layout) {
    // A new line is known by a change of the pen's height. Line feeds are left out, spaces at the
    // end of a line are kept, and letters outside ASCII become '#': "아아 아아" broken at its space
    // gives "## |##".
    std::string lines;
    float last = layout.letters.empty() ? 0 : layout.letters[0].pen.y;
    for (const auto& letter : layout.letters) {
        if (letter.letter == U'\n') continue;
        if (letter.pen.y != last) lines += '|';
        last = letter.pen.y;
        lines += letter.letter < 128 ? static_cast<char>(letter.letter) : '#';
    }
    return lines;
}

// No box is given, so nothing wraps. Spaces at the end add nothing to the result, as the first
// test shows.
float WidthOf(std::string_view text, float size = 32) {
    TextStyle style;
    style.size = size;
    return TextLayout::Make(text, style).size.x;
}

}  // namespace

TEST(Text, MeasuresInProportionToItsSizeAndKernsPairs) {
    EXPECT_GT(WidthOf("Damage"), WidthOf("Damag"));
    EXPECT_NEAR(WidthOf("Damage", 64), WidthOf("Damage") * 2, 0.01f);
    EXPECT_LT(WidthOf("AV"), WidthOf("A") + WidthOf("V"));
    EXPECT_EQ(WidthOf("Damage  "), WidthOf("Damage"));
    EXPECT_EQ(TextLayout::Make("", {}).size.x, 0);
    // An empty text still has height, though no width.
    EXPECT_GT(TextLayout::Make("", {}).size.y, 0);
    EXPECT_NEAR(WidthOf("가나"), WidthOf("가") * 2, 0.01f);
}

TEST(Text, Wraps) {
    const struct {
        const char* text;
        float widthOf;  // of this many "m"
        const char* lines;
    } cases[] = {
        {"aaa bbb ccc", 5, "aaa bbb |ccc"},
        {"aaa\nbbb", 50, "aaa|bbb"},
        {"mmmmmm", 4, "mmmm|mm"},
        {"a mmmmmm", 4, "a |mmmm|mm"},
        {"아아 아아", 4, "## |##"},
        {"m", 0.1f, "m"},
        // A number doesn't stand alone on the last line: the word before it comes along, if its line has
        // another one.
        {"aaa bbb 12.", 5, "aaa |bbb 12."},
        {"mmmm 12", 4, "mmmm |12"},
        {"aa bb 12 cc", 4, "aa bb |12 cc"},
        // No line begins with a question mark, whatever the language.
        {"aaa bbb ?", 4.6f, "aaa |bbb ?"},
    };
    for (const auto& c : cases) {
        // The extra 1 keeps rounding from breaking a line that fits exactly. In the case of 0.1
        // not even one letter fits, and it still gets its line.
        const TextLayout layout = TextLayout::Make(c.text, {}, {WidthOf("m") * c.widthOf + 1, 0});
        EXPECT_EQ(LinesOf(layout), c.lines);
    }
}

TEST(Text, CentredLinesAreEquallyLong) {
    TextStyle style;
    style.horizontal = HorizontalAlign::Center;
    // There is room for three words, so filling line by line would give "mmm mmm mmm |mmm".
    // Centred text is divided two and two instead.
    const float room = WidthOf("mmm mmm mmm ");
    const TextLayout layout = TextLayout::Make("mmm mmm mmm mmm", style, {room, 0});
    EXPECT_EQ(LinesOf(layout), "mmm mmm |mmm mmm");
    // Half of the room left over stands before the line, whose last space doesn't count.
    EXPECT_NEAR(layout.letters[0].pen.x, (room - WidthOf("mmm mmm")) / 2, 0.1f);
}

TEST(Text, ShrinksBeforeItTearsAWord) {
    TextStyle style;
    style.horizontal = HorizontalAlign::Center;
    // A smallest size below the normal one is what permits shrinking.
    style.smallestSize = 10;
    const TextLayout longWord = TextLayout::Make("mmmmmm mm", style, {WidthOf("mmmm"), 0});
    EXPECT_EQ(LinesOf(longWord), "mmmmmm |mm");
    // Six letters in the room of four need a scale of about 4 / 6 = 0.67.
    EXPECT_LT(longWord.scale, 0.7f);
    const TextLayout fitting = TextLayout::Make("mmmm m", style, {WidthOf("mmmm"), 0});
    EXPECT_EQ(LinesOf(fitting), "mmmm |m") << "lines of equal length would tear the long word";
    EXPECT_EQ(fitting.scale, 1);
}

TEST(Text, DividesALongWordWhereItMayBeforeItShrinks) {
    TextStyle style;
    style.smallestSize = 10;
    const struct {
        const char* text;
        float widthOf;  // of this many "m"
        const char* lines;
    } cases[] = {
        {"mmm\u00admmm", 7, "mmmmmm"},
        {"mmm\u00admmm", 4.5f, "mmm-|mmm"},
        {"mm\u00admm\u00admm", 4.8f, "mmmm-|mm"},
        {"mmm mm\u00admm", 5, "mmm |mmmm"},  // no need to
    };
    for (const auto& c : cases) {
        const TextLayout layout = TextLayout::Make(c.text, style, {WidthOf("m") * c.widthOf + 1, 0});
        EXPECT_EQ(LinesOf(layout), c.lines);
        EXPECT_EQ(layout.scale, 1) << c.lines;
    }
    const TextLayout inOneLine = TextLayout::Make("mmm\u00admmm", {});
    EXPECT_NEAR(inOneLine.size.x, WidthOf("mmmmmm"), 0.01f);
    // Each half is three letters wide and the room two, so even a divided word needs a scale of
    // about 0.67.
    EXPECT_LT(TextLayout::Make("mmm\u00admmm", style, {WidthOf("mm"), 0}).scale, 0.8f)
        << "the text shrinks when the parts of its word are too long as well";
}

TEST(Text, TagsColourAndSizeTheirPart) {
    const TextLayout layout =
        TextLayout::Make("a<color=#ff0000>b<size=64>c</size></color>d <b>1<2</b></color>", {});
    // Tags that are understood vanish from the letters. <b> isn't one of them and stays as text,
    // and so does the last </color>, which has nothing left to close.
    EXPECT_EQ(LinesOf(layout), "abcd <b>1<2</b></color>");
    EXPECT_EQ(layout.letters[0].color, vec4(1));
    EXPECT_EQ(layout.letters[1].color, vec4(1, 0, 0, 1));
    EXPECT_EQ(layout.letters[2].size, 64);
    EXPECT_EQ(layout.letters[3].size, 32);
    // After the closing tags, the letter d is back to the style's colour and to the size of 32.
    EXPECT_EQ(layout.letters[3].color, vec4(1));
}

TEST(Text, AlignsAndShrinksInItsBox) {
    TextStyle style;
    style.horizontal = HorizontalAlign::Right;
    style.vertical = VerticalAlign::Bottom;
    style.wrap = false;
    style.smallestSize = 8;
    // Half the natural width calls for about half the size, 16, which is still above the smallest
    // of 8.
    const float width = WidthOf("Upgrade") / 2;
    const TextLayout layout = TextLayout::Make("Upgrade", style, {width, 100});
    EXPECT_LE(layout.size.x, width + 0.1f);
    EXPECT_GT(layout.size.x, width * 0.9f);
    // The last letter's pen and its advance, scaled by the shrunken size, must end at the right
    // edge of the box.
    EXPECT_NEAR(layout.letters.back().pen.x + Font::Get(style.weight).Advance('e') * layout.letters[0].size,
                width, 0.1f);
    EXPECT_LT(layout.letters[0].pen.y, 10);
    // In a width of 10 the text stops shrinking at 8, even though it doesn't fit.
    EXPECT_NEAR(TextLayout::Make("Upgrade", style, {10, 100}).letters[0].size, 8, 0.01f);
}

TEST(Text, ItsShadowShrinksWithIt) {
    TestWindow window(200, 200);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    TextStyle style;
    style.size = 160;
    style.smallestSize = 8;
    style.wrap = false;
    // Black text on black can't be seen, so every bright pixel belongs to the white shadow.
    style.color = {0, 0, 0, 1};
    style.shadow = vec4(1);
    style.shadowOffset = {0, -0.5f};
    DrawList list;
    list.AddText(TextLayout::Make("Upgrade", style, {100, 100}), {50, 100});
    list.Draw(200, 200);
    window.Take("shadow.png");
    EXPECT_GT(window.CountBrighter(0, 140, 200, 200, 0.5f), 50);
    // Half of the full size of 160 would push the shadow 80 pixels down, below 140. It stays above
    // when its offset shrinks along with the text.
    EXPECT_EQ(window.CountBrighter(0, 0, 200, 140, 0.5f), 0);
}

TEST(Text, BrokenBytesShowAsUnknown) {
    // 0xff occurs nowhere in UTF-8, and 0xe0 begins a sequence that 'z' doesn't continue. Each of
    // the two becomes one replacement character, and the z is not swallowed.
    const TextLayout layout = TextLayout::Make("a\xff\xe0z", {});
    ASSERT_EQ(layout.letters.size(), 4u);
    EXPECT_EQ(layout.letters[1].letter, U'\ufffd');
    EXPECT_EQ(layout.letters[3].letter, U'z');
}

TEST(Text, LooksLikeText) {
    TestWindow window(540, 480);
    // The mean of this background is about 0.06, well under both limits used below.
    glClearColor(0.04f, 0.03f, 0.12f, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    DrawList list;
    TextStyle headline;
    headline.size = 72;
    headline.weight = FontWeight::Bold;
    headline.color = *ParseColor("#fff2b0");
    headline.lowerColor = ParseColor("#ff9a20");
    headline.outline = *ParseColor("#3a1040");
    headline.outlineWidth = 0.08f;
    headline.shadow = {0, 0, 0, 0.6f};
    headline.horizontal = HorizontalAlign::Center;
    list.AddText(TextLayout::Make("SECTOR 12", headline, {540, 0}), {0, 370});
    TextStyle body;
    body.size = 26;
    body.color = *ParseColor("#cfe8ff");
    list.AddText(
        TextLayout::Make("Your <color=#40e0ff>Wave Cannon</color> deals <color=#ffd060>1.25K</color> damage. "
                         "Уровень повышен! 새로운 우주선을 얻었습니다. To AVATAR, fjord & quick.",
                         body, {500, 0}),
        {20, 200});
    body.size = 14;
    list.AddText(TextLayout::Make("Small print stays readable: 0123456789, Привет, 안녕하세요", body),
                 {20, 160});
    body.size = 18;
    body.weight = FontWeight::Bold;
    list.AddText(TextLayout::Make("UPGRADE  x10  +35% Größe", body), {20, 120});
    list.Draw(540, 480);
    window.Take("text.png");
    EXPECT_GT(window.CountBrighter(0, 370, 540, 460, 0.5f), 2000);
    EXPECT_GT(window.CountBrighter(0, 200, 540, 340, 0.5f), 2000);
    // The lowest line is placed at 120, and nothing of it may hang below 100.
    EXPECT_EQ(window.CountBrighter(0, 0, 540, 100, 0.3f), 0);
}
