#pragma once

// Reveals a text letter by letter, as if somebody was typing it. Parts with their own colour or size keep it
// from their first letter on: a tag never counts as a step.

#include <string>
#include <vector>

namespace velmora {

class TextIterator {
public:
    explicit TextIterator(std::string text) : text(std::move(text)) {}

    /// Reveals the next letter; false when there is none left.
    bool next();
    /// What is revealed so far, with all its tags closed.
    std::string Current() const;
    /// How many letters that is, without line breaks.
    size_t Letters() const { return letters; }
    bool EndReached() const { return endReached; }

private:
    /// The end of the tag that begins at `idx`; `idx` itself when there is none.
    size_t EndOfTag() const;
    void TakeTag(size_t end);

    std::string text;
    size_t idx = 0;
    size_t letters = 0;
    std::vector<std::string> commandStack;  // names of open tags, the innermost last
    bool endReached = false;
};

}  // namespace velmora
