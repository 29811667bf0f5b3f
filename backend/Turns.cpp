#include "backend/Turns.h"

#include <algorithm>

namespace velmora::backend {

void Turns::Take(const std::string& name) {
    std::unique_lock lock(guard);
    // Since turns don't overlap, only about ten callers can have used more than a tenth of the time, so the
    // map stays small.
    std::erase_if(callers, [now = Clock::now()](const auto& entry) {
        return entry.second.questions == 0 && entry.second.paidOff <= now;
    });
    Caller& caller = callers[name];
    ++caller.questions;
    lock.unlock();
    Wait(caller);
}

void Turns::End() { --Leave().questions; }

void Turns::Wait(Caller& caller) {
    caller.turn.lock();
    std::unique_lock lock(guard);
    line.push_back(&caller);
    caller.isFirst.wait(lock, [&] { return line.front() == &caller; });
    begin = Clock::now();
}

Turns::Caller& Turns::Leave() {
    const std::lock_guard lock(guard);
    Caller& caller = *line.front();
    caller.paidOff = std::max(caller.paidOff, begin) + 10 * (Clock::now() - begin);
    caller.turn.unlock();
    line.pop_front();
    if (!line.empty()) line.front()->isFirst.notify_one();
    return caller;
}

bool Turns::IsRateLimited(const std::string& name) {
    constexpr int mostRequests = 16;              // each holds a thread
    constexpr std::chrono::seconds mostDebt(10);  // a second's work
    const std::lock_guard lock(guard);
    const auto caller = callers.find(name);
    return caller != callers.end() &&
           (caller->second.questions >= mostRequests || caller->second.paidOff > Clock::now() + mostDebt);
}

}  // namespace velmora::backend
