#pragma once

// A text with a place for each letter: wrapped, aligned, coloured. Tags change a part of it:
// "Costs <color=#ffd060>120</color> credits", "<size=60>Level up</size>".
// Centred lines are about equally long. A number doesn't stand alone on the last line if the line before it
// can break elsewhere.
// Needs no graphics card; the same text takes the same room everywhere.

#include <glm/vec2.hpp>
#include <glm/vec4.hpp>
#include <optional>
#include <string_view>
#include <vector>

#include "engine/graphics/Font.h"

namespace engine {

enum class HorizontalAlign : uint8_t { Left, Center, Right };
enum class VerticalAlign : uint8_t { Top, Middle, Bottom };

/// The part of the free room that lies to the left of, or below, what is aligned.
inline float RoomBefore(HorizontalAlign align) {
    return align == HorizontalAlign::Left ? 0.0f : align == HorizontalAlign::Center ? 0.5f : 1.0f;
}
inline float RoomBefore(VerticalAlign align) {
    return align == VerticalAlign::Bottom ? 0.0f : align == VerticalAlign::Middle ? 0.5f : 1.0f;
}

struct TextStyle {
    float size = 32;
    float smallestSize = 0;  // above 0 the text shrinks down to this size until it fits its box
    FontWeight weight = FontWeight::Regular;
    HorizontalAlign horizontal = HorizontalAlign::Left;
    VerticalAlign vertical = VerticalAlign::Top;
    bool wrap = true;
    float lineSpacing = 1;

    glm::vec4 color{1};
    std::optional<glm::vec4> lowerColor;  // at the letters' lower edge, for a vertical gradient
    glm::vec4 outline{0, 0, 0, 0};
    float outlineWidth = 0;  // as a part of the size, up to 0.15
    glm::vec4 shadow{0, 0, 0, 0};
    glm::vec2 shadowOffset{0.03f, -0.06f};  // as a part of the size
};

struct TextLayout {
    struct Letter {
        char32_t letter;
        glm::vec2 pen;  // from the box's lower left corner, y up
        float size;
        glm::vec4 color{1};
        bool hasOwnColor;
    };

    TextStyle style;
    std::vector<Letter> letters;
    glm::vec2 size{0};  // of the text itself, whatever its box
    float scale = 1;    // to which the text was shrunk
    int lines = 0;

    /// A box side of 0 doesn't limit the text. The text starts at the given scale, and shrinks from there.
    static TextLayout Make(std::string_view text, const TextStyle& style, glm::vec2 box = {0, 0},
                           float scale = 1);
};

}  // namespace engine
