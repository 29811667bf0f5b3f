#include "backend/Turns.h"

#include <algorithm>
#include <utility>

namespace velmora::backend {

void Turns::Take(const std::string& name) {
    std::unique_lock lock(guard);
    Caller& caller = callers[name];
    ++caller.questions;
    lock.unlock();
    caller.turn.lock();
    turn.lock();
    current = name;
    begin = Clock::now();
}

std::string Turns::End() {
    std::string ended = std::move(current);
    const auto began = begin, now = Clock::now();
    turn.unlock();
    const std::lock_guard lock(guard);
    Caller& caller = callers[ended];
    caller.paidOff = std::max(caller.paidOff, began) + 10 * (now - began);
    caller.turn.unlock();
    --caller.questions;
    // Since turns don't overlap, there are about ten who haven't paid off theirs.
    std::erase_if(callers, [now](const auto& entry) {
        return entry.second.questions == 0 && entry.second.paidOff <= now;
    });
    return ended;
}

bool Turns::IsTooMuch(const std::string& name) {
    constexpr int mostQuestions = 16;             // each holds a thread
    constexpr std::chrono::seconds mostDebt(10);  // a second's work
    const std::lock_guard lock(guard);
    const auto caller = callers.find(name);
    return caller != callers.end() &&
           (caller->second.questions >= mostQuestions || caller->second.paidOff > Clock::now() + mostDebt);
}

}  // namespace velmora::backend
