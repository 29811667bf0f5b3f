#include "engine/graphics/TextLayout.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <cmath>
#include <string>
#include <string_view>

#include "engine/Object.h"
#include "engine/Utf8.h"

namespace engine {

namespace {

using Letter = TextLayout::Letter;
constexpr float kLineHeight = Font::kAscent + Font::kDescent;

/// Reads a text with its tags. What looks like a tag but is none stays in the text.
class TagReader {
public:
    explicit TagReader(const TextStyle& style) : colors{style.color}, sizes{style.size} {}

    std::vector<Letter> Read(std::string_view text) {
        std::vector<Letter> letters;
        letters.reserve(text.size());
        while (!text.empty()) {
            if (text[0] == '<' && TakeTag(text)) continue;
            const char32_t character = TakeCharacter(text).value_or(U'\ufffd');
            if (character == U'\r') continue;
            letters.push_back({character, {0, 0}, sizes.back(), colors.back(), colors.size() > 1});
        }
        return letters;
    }

private:
    bool TakeTag(std::string_view& text) {
        const size_t end = text.find('>');
        if (end == std::string_view::npos) return false;
        if (!Apply(text.substr(1, end - 1))) return false;
        text.remove_prefix(end + 1);
        return true;
    }

    bool Apply(std::string_view tag) {
        if (tag == "/color") return Close(colors);
        if (tag == "/size") return Close(sizes);
        if (tag.starts_with("color=")) {
            std::optional<glm::vec4> color = ParseColor(tag.substr(6));
            if (!color) return false;
            color->a *= colors.front().a;
            colors.push_back(*color);
            return true;
        }
        if (tag.starts_with("size=")) {
            int size = 0;
            const char* last = tag.data() + tag.size();
            if (std::from_chars(tag.data() + 5, last, size).ptr != last || size < 1 || size > 1000)
                return false;
            sizes.push_back(static_cast<float>(size));
            return true;
        }
        return false;
    }

    template <class T>
    static bool Close(std::vector<T>& open) {
        if (open.size() < 2) return false;
        open.pop_back();
        return true;
    }

    // The style's own, then those of the open tags.
    std::vector<glm::vec4> colors;
    std::vector<float> sizes;
};

bool IsBlank(char32_t letter) { return letter == U' ' || letter == U'\t'; }

/// Chinese and Japanese writing has no blanks and breaks anywhere. Korean words stay whole.
bool BreaksAnywhere(char32_t letter) {
    return (letter >= 0x3040 && letter <= 0x30ff) || (letter >= 0x3400 && letter <= 0x9fff);
}

/// French has a blank before these, Russian before its dash; they still stay with the word in front of them.
bool BeginsNoLine(char32_t letter) {
    return std::u32string_view(U"?!:;%»—").find(letter) != std::u32string_view::npos;
}

/// Where a long word may be divided. It is seen, as a hyphen, only at the end of a line.
constexpr char32_t kSoftHyphen = U'\u00ad';

/// A number at the end of its paragraph, such as the "12." of "You reach sector 12."
bool IsLastNumber(const std::vector<Letter>& letters, size_t at) {
    bool hasDigit = false;
    for (; at < letters.size() && letters[at].letter != U'\n'; ++at) {
        const char32_t letter = letters[at].letter;
        if (IsBlank(letter) || letter > 0x7f || std::isalpha(static_cast<int>(letter))) return false;
        hasDigit |= letter >= U'0' && letter <= U'9';
    }
    return hasDigit;
}

struct TextLine {
    size_t first = 0;
    size_t end = 0;
    float width = 0;  // without blanks at its end
    float size = 0;   // of its largest letter
    bool tearsWord = false;
};

bool HasTornWord(const std::vector<TextLine>& lines) {
    return std::ranges::any_of(lines, [](const TextLine& line) { return line.tearsWord; });
}

/// Places letters along their lines and says where the lines break.
std::vector<TextLine> BreakLines(std::vector<Letter>& letters, const TextStyle& style, float scale,
                                 float boxWidth, bool dividesWords = false) {
    Font& font = Font::Get(style.weight);
    const float hyphen = font.Advance(U'-');
    const float limit = style.wrap && boxWidth > 0 ? boxWidth + 0.01f : INFINITY;
    std::vector<TextLine> lines;
    TextLine line;
    size_t breakAt = 0;  // the last place in this line where it may break; 0 where there is none
    float pen = 0;
    char32_t seenBefore = 0;

    const auto endLine = [&](size_t end) {
        line.end = end;
        line.width = 0;
        line.size = line.first < end ? 0 : (end > 0 ? letters[end - 1].size : style.size) * scale;
        for (size_t i = line.first; i < end; ++i) {
            line.size = std::max(line.size, letters[i].size * scale);
            const char32_t letter = letters[i].letter;
            const float advance = letter == kSoftHyphen ? (i + 1 == end ? hyphen : 0) : font.Advance(letter);
            if (!IsBlank(letter)) line.width = letters[i].pen.x + advance * letters[i].size * scale;
        }
        lines.push_back(line);
        breakAt = 0;
        pen = 0;
        seenBefore = 0;
    };

    for (size_t i = 0; i < letters.size(); ++i) {
        Letter& letter = letters[i];
        if (letter.letter == U'\n') {
            endLine(i);
            line.first = i + 1;
            continue;
        }
        const float size = letter.size * scale;
        if (i > line.first) {
            const char32_t before = letters[i - 1].letter;
            const bool mayBreak = !IsBlank(letter.letter) && !BeginsNoLine(letter.letter) &&
                                  (IsBlank(before) || before == U'-' || BreaksAnywhere(before) ||
                                   BreaksAnywhere(letter.letter) ||
                                   (dividesWords && before == kSoftHyphen && pen + hyphen * size <= limit));
            if (mayBreak && (breakAt == 0 || !IsLastNumber(letters, i))) breakAt = i;
        }
        const bool isSeen = letter.letter != kSoftHyphen;
        if (isSeen && seenBefore) pen += font.Kerning(seenBefore, letter.letter) * size;
        letter.pen.x = pen;
        if (isSeen) {
            pen += font.Advance(letter.letter) * size;
            seenBefore = letter.letter;
        }
        if (pen <= limit || IsBlank(letter.letter) || i == line.first) continue;
        line.tearsWord = breakAt <= line.first;
        const size_t next = line.tearsWord ? i : breakAt;
        endLine(next);
        line.tearsWord = false;
        line.first = next;
        i = next - 1;  // the next line starts over with the word that didn't fit
    }
    endLine(letters.size());
    return lines;
}

glm::vec2 SizeOf(const std::vector<TextLine>& lines, float spacing) {
    glm::vec2 size{0};
    for (const TextLine& line : lines) {
        size.x = std::max(size.x, line.width);
        size.y += line.size * kLineHeight * (&line == &lines.front() ? 1 : spacing);
    }
    return size;
}

/// Breaks the lines again, as narrow as their number allows, so that none is left with a single word.
void Balance(std::vector<TextLine>& lines, std::vector<Letter>& letters, const TextStyle& style, float scale,
             float boxWidth) {
    float tooNarrow = 0, wide = boxWidth;
    for (int i = 0; i < 7; ++i) {
        const float width = (tooNarrow + wide) / 2;
        const std::vector<TextLine> narrower = BreakLines(letters, style, scale, width);
        const bool isAsGood = narrower.size() <= lines.size() && SizeOf(narrower, 1).x <= width + 0.01f &&
                              (HasTornWord(lines) || !HasTornWord(narrower));
        (isAsGood ? wide : tooNarrow) = width;
    }
    lines = BreakLines(letters, style, scale, wide);
}

}  // namespace

TextLayout TextLayout::Make(std::string_view text, const TextStyle& style, glm::vec2 box, float scale) {
    TextLayout layout;
    layout.style = style;
    layout.letters = TagReader(style).Read(text);

    std::vector<TextLine> lines;
    const auto fits = [&](bool dividesWords) {
        lines = BreakLines(layout.letters, style, scale, box.x, dividesWords);
        layout.size = SizeOf(lines, style.lineSpacing);
        return !HasTornWord(lines) && (box.x <= 0 || layout.size.x <= box.x + 0.01f) &&
               (box.y <= 0 || layout.size.y <= box.y + 0.01f);
    };
    // At each scale, undivided words are tried first, then divided ones; only then do the letters shrink.
    const bool canDivide = text.find("\u00ad") != std::string_view::npos;
    const float smallest = style.smallestSize > 0 ? style.smallestSize / style.size : 1;
    bool isDivided = false;
    while (!fits(false) && !(isDivided = canDivide && fits(true)) && scale > smallest)
        scale = std::max(smallest, scale * 0.94f);
    if (style.horizontal == HorizontalAlign::Center && style.wrap && box.x > 0 && lines.size() > 1 &&
        !isDivided) {
        Balance(lines, layout.letters, style, scale, box.x);
        layout.size = SizeOf(lines, style.lineSpacing);
    }
    layout.scale = scale;
    layout.lines = static_cast<int>(lines.size());

    const float width = box.x > 0 ? box.x : layout.size.x;
    const float height = box.y > 0 ? box.y : layout.size.y;
    float top = (height - layout.size.y) * RoomBefore(style.vertical) + layout.size.y;
    for (const TextLine& line : lines) {
        const float start = (width - line.width) * RoomBefore(style.horizontal);
        const float lineHeight = line.size * kLineHeight * (&line == &lines.front() ? 1 : style.lineSpacing);
        const float baseline = top - lineHeight + line.size * Font::kDescent;
        for (size_t i = line.first; i < line.end; ++i) {
            layout.letters[i].pen += glm::vec2{start, baseline};
            layout.letters[i].size *= scale;
        }
        if (line.end > line.first && layout.letters[line.end - 1].letter == kSoftHyphen)
            layout.letters[line.end - 1].letter = U'-';
        top -= lineHeight;
    }
    std::erase_if(layout.letters, [](const Letter& letter) {
        return letter.letter == U'\n' || letter.letter == kSoftHyphen;
    });
    return layout;
}

}  // namespace engine
