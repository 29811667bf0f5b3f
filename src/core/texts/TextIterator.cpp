/*
 * Walks through a text one letter at a time and keeps a stack of the tags open at that position.
 * Each step first takes the tags ahead, then one letter; Current closes what is still open.
 */
#include "core/texts/TextIterator.h"

#include "engine/Utf8.h"

namespace velmora {

bool TextIterator::next() {
    if (idx == text.size()) {
        endReached = true;
        return false;
    }
    for (size_t end = EndOfTag(); end > idx; end = EndOfTag()) TakeTag(end);
    // Tags at the very end still make a successful step; the call after it reports the end.
    if (idx == text.size()) return true;
    if (text[idx] != '\n' && text[idx] != '\r') ++letters;
    ++idx;
    while (idx < text.size() && engine::IsContinuationByte(text[idx]))
        ++idx;  // the other bytes of the same letter
    return true;
}

size_t TextIterator::EndOfTag() const {
    if (idx == text.size() || text[idx] != '<') return idx;
    const size_t end = text.find_first_of("<>", idx + 1);
    if (end == std::string::npos || text[end] == '<') return idx;  // a sign like any other: "1 < 2"
    // An opening tag needs a "=", so "<b>" is stepped through as three letters.
    const bool isTag = text[idx + 1] == '/' || text.find('=', idx) < end;
    return isTag ? end + 1 : idx;
}

void TextIterator::TakeTag(size_t end) {
    if (text[idx + 1] != '/')
        commandStack.push_back(text.substr(idx + 1, text.find('=', idx) - idx - 1));
    else if (!commandStack.empty())
        commandStack.pop_back();
    idx = end;
}

std::string TextIterator::Current() const {
    std::string current = text.substr(0, idx);
    for (auto name = commandStack.rbegin(); name != commandStack.rend(); ++name)
        current += "</" + *name + ">";
    return current;
}

}  // namespace velmora
