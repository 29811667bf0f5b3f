#pragma once

// A lock that threads get in the order in which they came. Only one request of each caller (a client's
// address) waits in the line, so a client that sends a hundred requests at once delays only itself.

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
    /// Interrupts a turn for as long as it exists, so that others have theirs meanwhile. The request still
    /// counts for the caller, since it occupies a thread.
    class Pause {
    public:
        explicit Pause(Turns& turns) : turns(turns), caller(turns.Leave()) {}
        ~Pause() { turns.Wait(caller); }

    private:
        Turns& turns;
        Caller& caller;
    };
    /// Whether the caller has used more than a tenth of the time for long, or has many requests waiting. Such
    /// a client is asked to try again later.
    bool IsRateLimited(const std::string& caller);

private:
    using Clock = std::chrono::steady_clock;
    struct Caller {
        std::mutex turn;  // held by the caller's one request that is in the line
        std::condition_variable isFirst;
        std::atomic<int> questions = 0;
        Clock::time_point paidOff;  // when the turns so far will make up a tenth of the time
    };
    void Wait(Caller& caller);
    Caller& Leave();

    std::mutex guard;
    std::map<std::string, Caller> callers;
    std::deque<Caller*> line;  // the first one has the turn
    Clock::time_point begin;
};

}  // namespace velmora::backend
