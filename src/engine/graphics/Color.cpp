/*
 * Turns colour text into floats and floats into four bytes, clamping and rounding each channel to
 * the nearest byte.
 */
#include "engine/graphics/Color.h"

#include <algorithm>
#include <charconv>

namespace engine {

namespace {

uint32_t ToByte(float value) { return static_cast<uint32_t>(std::clamp(value, 0.0f, 1.0f) * 255 + 0.5f); }

}  // namespace

std::optional<Color> Color::Parse(std::string_view text) {
    if ((text.size() != 7 && text.size() != 9) || text[0] != '#') return std::nullopt;
    uint32_t value = 0;
    const char* end = text.data() + text.size();
    // The number has to use up the text, so "#12345g" is refused at the g.
    if (std::from_chars(text.data() + 1, end, value, 16).ptr != end) return std::nullopt;
    // Six digits mean opaque: ff9020 becomes ff9020ff.
    if (text.size() == 7) value = value << 8 | 0xff;
    const auto part = [&](int shift) { return static_cast<float>(value >> shift & 0xff) / 255; };
    return Color{part(24), part(16), part(8), part(0)};
}

uint32_t Color::Pack() const { return ToByte(r) | ToByte(g) << 8 | ToByte(b) << 16 | ToByte(a) << 24; }

uint32_t Color::PackPremultiplied() const {
    // Clamped before multiplying, or an alpha of 2 would double the colour.
    const float opacity = std::clamp(a, 0.0f, 1.0f);
    return Color{r * opacity, g * opacity, b * opacity, a}.Pack();
}

}  // namespace engine
