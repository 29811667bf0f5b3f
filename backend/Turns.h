#pragma once

// One at a time, and of each caller only one waits among the others: who asks a hundred things at once keeps
// nobody waiting but himself.

#include <chrono>
#include <map>
#include <mutex>
#include <string>

namespace velmora::backend {

class Turns {
public:
    /// Returns when it is that caller's turn.
    void Take(const std::string& caller);
    /// Ends the turn, and tells whose it was.
    std::string End();
    /// Whoever has taken more than a tenth of the time for long, or waits for many turns already, shall come
    /// again later.
    bool IsTooMuch(const std::string& caller);

private:
    using Clock = std::chrono::steady_clock;
    struct Caller {
        std::mutex turn;  // among the caller's own questions
        int questions = 0;
        Clock::time_point paidOff;  // when the turns so far come to a tenth of the time
    };

    std::mutex turn;
    std::string current;
    Clock::time_point begin;
    std::mutex guard;
    std::map<std::string, Caller> callers;
};

}  // namespace velmora::backend
