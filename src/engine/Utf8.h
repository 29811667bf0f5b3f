#pragma once

// Texts are bytes in UTF-8: a character takes one to four of them.

#include <optional>
#include <string>
#include <string_view>

namespace engine {

/// Whether this byte belongs to the character that began before it.
inline bool ContinuesCharacter(char byte) { return (byte & 0xc0) == 0x80; }

void AppendCharacter(std::string& text, char32_t character);

/// The beginning of the text, cut between two characters; the rare ones outside the first 65,536 count twice.
std::string FirstUnits(const std::string& text, int units);
/// None when these bytes are no text.
std::optional<size_t> CountCharacters(std::string_view text);

}  // namespace engine
