#pragma once

// One at a time, in the order in which they came, and of each caller only one waits among the others: who
// asks a hundred things at once keeps nobody waiting but himself.

#include <atomic>
#include <chrono>
#include <condition_variable>
#include <deque>
#include <map>
#include <mutex>
#include <string>

namespace velmora::backend {

class Turns {
    struct Caller;

public:
    /// Returns when it is that caller's turn.
    void Take(const std::string& caller);
    void End();
    /// In the middle of a turn: others have theirs meanwhile. The question still counts, since it holds a
    /// thread.
    class Pause {
    public:
        explicit Pause(Turns& turns) : turns(turns), caller(turns.Leave()) {}
        ~Pause() { turns.Wait(caller); }

    private:
        Turns& turns;
        Caller& caller;
    };
    /// Whoever has taken more than a tenth of the time for long, or waits for many turns already, shall come
    /// again later.
    bool IsTooMuch(const std::string& caller);

private:
    using Clock = std::chrono::steady_clock;
    struct Caller {
        std::mutex turn;  // among the caller's own questions
        std::condition_variable isFirst;
        std::atomic<int> questions = 0;
        Clock::time_point paidOff;  // when the turns so far come to a tenth of the time
    };
    void Wait(Caller& caller);
    Caller& Leave();

    std::mutex guard;
    std::map<std::string, Caller> callers;
    std::deque<Caller*> line;  // the first one has the turn
    Clock::time_point begin;
};

}  // namespace velmora::backend
