/*
 * Encodes, decodes, cuts and counts UTF-8 text. TakeCharacter is the strict decoder, and
 * CountCharacters calls it until the text is used up or a fault appears. FirstUtf16Units goes by
 * lead bytes alone and expects valid text.
 */
#include "engine/Utf8.h"

namespace engine {

// Expects a code point up to U+10FFFF that isn't a surrogate. The lead byte holds the top bits and
// each further byte six more: U+20AC becomes E2 82 AC.
void AppendCharacter(std::string& text, char32_t character) {
    if (character < 0x80) {
        text += static_cast<char>(character);
    } else if (character < 0x800) {
        text += static_cast<char>(0xc0 | character >> 6);
        text += static_cast<char>(0x80 | (character & 0x3f));
    } else if (character < 0x10000) {
        text += static_cast<char>(0xe0 | character >> 12);
        text += static_cast<char>(0x80 | (character >> 6 & 0x3f));
        text += static_cast<char>(0x80 | (character & 0x3f));
    } else {
        text += static_cast<char>(0xf0 | character >> 18);
        text += static_cast<char>(0x80 | (character >> 12 & 0x3f));
        text += static_cast<char>(0x80 | (character >> 6 & 0x3f));
        text += static_cast<char>(0x80 | (character & 0x3f));
    }
}

std::string FirstUtf16Units(const std::string& text, int units) {
    size_t end = 0;
    while (end < text.size()) {
        const auto lead = static_cast<unsigned char>(text[end]);
        const size_t length = lead < 0x80 ? 1 : lead < 0xE0 ? 2 : lead < 0xF0 ? 3 : 4;
        units -= length == 4 ? 2 : 1;
        // Stops before the character that doesn't fit, so a surrogate pair is never split. With 2
        // units, an "a" followed by an emoji beyond U+FFFF gives just "a".
        if (units < 0) break;
        end += length;
    }
    return text.substr(0, end);
}

// The text must not be empty. One byte is removed at the start, so every failure leaves the caller
// exactly one byte further on; only success moves past the whole character.
std::optional<char32_t> TakeCharacter(std::string_view& text) {
    const std::string_view whole = text;
    text.remove_prefix(1);
    const auto first = static_cast<uint8_t>(whole[0]);
    // Length 0 marks bytes that can't begin a character: continuation bytes, C0 and C1, which
    // could only begin overlong forms, and those from F5 on, which would exceed U+10FFFF.
    const size_t length = first < 0x80   ? 1
                          : first < 0xc2 ? 0
                          : first < 0xe0 ? 2
                          : first < 0xf0 ? 3
                          : first < 0xf5 ? 4
                                         : 0;
    if (length == 0 || length > whole.size()) return std::nullopt;
    // The mask keeps the payload of the lead byte: for length 3 it is 0x0f, four bits.
    char32_t character = length == 1 ? first : first & (0x7f >> length);
    for (const char next : whole.substr(1, length - 1)) {
        if (!IsContinuationByte(next)) return std::nullopt;
        character = character << 6 | (static_cast<uint8_t>(next) & 0x3f);
    }
    // An overlong encoding, half of a surrogate pair, or beyond the last code point.
    constexpr char32_t kSmallest[] = {0, 0, 0x80, 0x800, 0x10000};
    // E0 80 80, for example, decodes to 0, which is below the 0x800 that three bytes must reach.
    if (character < kSmallest[length] || (character >= 0xd800 && character < 0xe000) || character > 0x10ffff)
        return std::nullopt;
    text = whole.substr(length);
    return character;
}

std::optional<size_t> CountCharacters(std::string_view text) {
    size_t count = 0;
    for (; !text.empty(); ++count)
        if (!TakeCharacter(text)) return std::nullopt;
    return count;
}

}  // namespace engine
