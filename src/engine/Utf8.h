#pragma once

// Texts are bytes in UTF-8: a character takes one to four of them.

#include <optional>
#include <string>
#include <string_view>

namespace engine {

/// Whether this byte belongs to the character that began before it.
inline bool IsContinuationByte(char byte) { return (byte & 0xc0) == 0x80; }

void AppendCharacter(std::string& text, char32_t character);

/// The text's first characters, up to that many UTF-16 units: those beyond U+FFFF count twice.
std::string FirstUtf16Units(const std::string& text, int units);
/// Takes the first character off the text. Where it isn't valid UTF-8, takes one byte, and returns none.
std::optional<char32_t> TakeCharacter(std::string_view& text);
/// None when the bytes aren't valid UTF-8.
std::optional<size_t> CountCharacters(std::string_view text);

}  // namespace engine
