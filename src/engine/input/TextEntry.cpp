/*
 * Edits UTF-8 text by whole characters, and only while the entry is open.
 */
#include "engine/input/TextEntry.h"

#include "engine/Utf8.h"

namespace engine {

void TextEntry::Type(std::string_view more) {
    if (!IsOpen()) return;
    composed.clear();
    for (size_t i = 0; i < more.size();) {
        size_t end = i + 1;
        while (end < more.size() && IsContinuationByte(more[end])) ++end;
        const std::string_view character = more.substr(i, end - i);
        i = end;
        const auto first = static_cast<unsigned char>(character[0]);
        if (first < ' ' || first == 127) continue;
        // Stops at the first character that doesn't fit, so none is cut in half.
        if (text.size() + character.size() > maxBytes) return;
        text += character;
    }
}

void TextEntry::EraseLast() {
    if (!IsOpen()) return;
    while (!text.empty() && IsContinuationByte(text.back())) text.pop_back();
    if (!text.empty()) text.pop_back();
}

void TextEntry::Finish() {
    // A copy, because Type clears composed before it reads its argument.
    Type(std::string(composed));
    End(State::Done);
}

}  // namespace engine
