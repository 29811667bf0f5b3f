#include "engine/input/TextEntry.h"

namespace engine {

namespace {
// The bytes of a UTF-8 character after its first one.
bool Continues(char byte) { return (byte & 0xC0) == 0x80; }
}  // namespace

void TextEntry::Type(std::string_view more) {
    if (!IsOpen()) return;
    for (size_t i = 0; i < more.size();) {
        size_t end = i + 1;
        while (end < more.size() && Continues(more[end])) ++end;
        const std::string_view character = more.substr(i, end - i);
        i = end;
        const auto first = static_cast<unsigned char>(character[0]);
        if (first < ' ' || first == 127) continue;
        if (text.size() + character.size() > maxBytes) return;
        text += character;
    }
}

void TextEntry::EraseLast() {
    if (!IsOpen()) return;
    while (!text.empty() && Continues(text.back())) text.pop_back();
    if (!text.empty()) text.pop_back();
}

}  // namespace engine
