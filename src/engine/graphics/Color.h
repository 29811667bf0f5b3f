#pragma once

// A colour as people write it: red, green, blue and opacity from 0 to 1, "#ff9020" in texts and files.

#include <cstdint>
#include <optional>
#include <string_view>

namespace engine {

struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    /// "#rrggbb" or "#rrggbbaa"; none when it is no such thing.
    static std::optional<Color> Parse(std::string_view text);

    constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    constexpr Color operator*(Color other) const {
        return {r * other.r, g * other.g, b * other.b, a * other.a};
    }
    constexpr bool operator==(const Color&) const = default;

    /// Four bytes in memory order red, green, blue, alpha; the colour already multiplied by its opacity.
    uint32_t PackPremultiplied() const;
    /// The same without the multiplication.
    uint32_t Pack() const;
};

constexpr Color Mix(Color from, Color to, float t) {
    return {from.r + (to.r - from.r) * t, from.g + (to.g - from.g) * t, from.b + (to.b - from.b) * t,
            from.a + (to.a - from.a) * t};
}

}  // namespace engine
