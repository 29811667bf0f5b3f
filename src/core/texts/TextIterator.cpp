#include "core/texts/TextIterator.h"

#include <algorithm>

namespace velmora {

bool TextIterator::next() {
    if (idx == text.size()) {
        endReached = true;
        return false;
    }
    while (idx < text.size() && text[idx] == '<') TakeTag();
    if (idx < text.size()) ++idx;
    while (idx < text.size() && (text[idx] & 0xc0) == 0x80) ++idx;  // the other bytes of the same letter
    return true;
}

void TextIterator::TakeTag() {
    const size_t end = std::min(text.find('>', idx), text.size() - 1);
    if (text.compare(idx, 2, "</") == 0) {
        if (!commandStack.empty()) commandStack.pop_back();
    } else {
        const size_t nameEnd = std::min(text.find_first_of("=>", idx), text.size());
        commandStack.push_back(text.substr(idx + 1, nameEnd - idx - 1));
    }
    idx = end + 1;
}

std::string TextIterator::Current() const {
    std::string current = text.substr(0, idx);
    for (auto name = commandStack.rbegin(); name != commandStack.rend(); ++name)
        current += "</" + *name + ">";
    return current;
}

}  // namespace velmora
