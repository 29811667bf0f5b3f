#pragma once

// The letters of the game. A font has two weights and knows Latin, Cyrillic and Korean writing. Measuring
// needs no graphics card, so a text takes the same room in a headless run as on the screen.

#include <cstdint>
#include <memory>
#include <unordered_map>

#include "engine/graphics/Texture.h"

struct FT_FaceRec_;
struct hb_font_t;

namespace engine {

enum class FontWeight : uint8_t { Regular, Bold };

class Font {
public:
    /// Where a letter lies on its texture, and how its picture stands on the line; all for a text size of 1.
    struct Glyph {
        std::shared_ptr<Texture> page;  // none for a blank
        float u0 = 0, v0 = 0, u1 = 0, v1 = 0;
        float left = 0, top = 0, right = 0, bottom = 0;  // from the pen; up is positive
    };

    static Font& Get(FontWeight weight);
    bool IsInstalled() const { return main || korean; }

    /// How far the pen moves, for a text size of 1.
    float Advance(char32_t letter);
    /// Added to the distance between these two letters; negative for pairs such as A and V.
    float Kerning(char32_t left, char32_t right);
    /// The letter's distance field, which serves every text size.
    const Glyph& Picture(char32_t letter);

    /// Room above and below the line, for a text size of 1; the same for all alphabets.
    static constexpr float kAscent = 1.0f;
    static constexpr float kDescent = 0.28f;
    /// The resolution of the letters' pictures: pixels for a text size of 1.
    static constexpr int kPixelsPerEm = 48;
    /// How far their distance fields reach around the outline.
    static constexpr int kReachInPixels = 8;
    /// The same for a text size of 1.
    static constexpr float kReach = float(kReachInPixels) / kPixelsPerEm;

private:
    struct Letter {
        FT_FaceRec_* face;
        uint32_t index;
        float advance;
    };
    explicit Font(FontWeight weight);
    const Letter& Find(char32_t letter);
    Glyph Draw(char32_t letter);

    float MeasureKerning(char32_t left, char32_t right) const;

    FT_FaceRec_* main = nullptr;
    FT_FaceRec_* korean = nullptr;
    hb_font_t* pairs = nullptr;  // the main font again, for its kerning
    std::unordered_map<char32_t, Letter> letters;
    std::unordered_map<uint64_t, float> kerning;
    std::unordered_map<char32_t, Glyph> glyphs;
};

}  // namespace engine
