#pragma once

// A text that the player is typing: what a phone's on-screen keyboard is, with the keys of a desktop. Whoever
// opened it reads the text each frame until it is done or cancelled.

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
    /// What an input method has made of the last keys, such as a syllable to which more may come.
    const std::string& Composed() const { return composed; }
    State GetState() const { return state; }
    bool IsOpen() const { return state == State::Open; }
    bool IsDone() const { return state == State::Done; }
    bool IsCancelled() const { return state == State::Cancelled; }

    /// Adds at the end, leaving out what can't stand in one line of text. Nothing is being composed then.
    void Type(std::string_view more);
    void Compose(std::string_view now) { composed = now; }
    /// Takes the last character away.
    void EraseLast();
    /// Takes along what is being composed.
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
