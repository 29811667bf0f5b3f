#pragma once

// A text that the player is typing, with a phone's on-screen keyboard or the keys of a desktop. The caller
// that opened it reads the text each frame until it is done or cancelled.

#include <string>
#include <string_view>
#include <utility>

namespace engine {

class TextEntry {
public:
    enum class State { Open, Done, Cancelled };

    explicit TextEntry(std::string text, size_t maxBytes = 1024)
        : text(std::move(text)), maxBytes(maxBytes) {}

    const std::string& Text() const { return text; }
    /// What an input method is still composing, such as an unfinished syllable.
    const std::string& Composed() const { return composed; }
    bool IsOpen() const { return state == State::Open; }
    bool IsDone() const { return state == State::Done; }
    bool IsCancelled() const { return state == State::Cancelled; }

    /// Appends the text without line breaks and other control characters, and drops what is being composed.
    void Type(std::string_view more);
    void Compose(std::string_view now) { composed = now; }
    void EraseLast();
    /// Ends the entry. What is being composed becomes part of the text.
    void Finish();
    void Cancel() { End(State::Cancelled); }

private:
    void End(State end) {
        if (IsOpen()) state = end;
    }

    std::string text, composed;
    size_t maxBytes;
    State state = State::Open;
};

}  // namespace engine
