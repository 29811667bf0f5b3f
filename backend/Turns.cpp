#include "backend/Turns.h"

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
}

std::string Turns::End() {
    std::string ended = std::move(current);
    turn.unlock();
    const std::lock_guard lock(guard);
    const auto caller = callers.find(ended);
    caller->second.turn.unlock();
    if (--caller->second.questions == 0) callers.erase(caller);
    return ended;
}

}  // namespace velmora::backend
