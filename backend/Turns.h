#pragma once

// One at a time, and of each caller only one waits among the others: who asks a hundred things at once keeps
// nobody waiting but himself.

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

private:
    struct Caller {
        std::mutex turn;  // among the caller's own questions
        int questions = 0;
    };

    std::mutex turn;
    std::string current;
    std::mutex guard;
    std::map<std::string, Caller> callers;
};

}  // namespace velmora::backend
