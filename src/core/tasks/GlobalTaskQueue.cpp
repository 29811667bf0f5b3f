/*
 * Takes queued routines from the front and awaits each to its end.
 */
#include "core/tasks/GlobalTaskQueue.h"

#include "core/Phase.h"

namespace velmora {

REGISTER_COMPONENT(GlobalTaskQueue, Phase::Tasks);

engine::Routine GlobalTaskQueue::Work() {
    for (;;) {
        if (!routines.empty()) {
            engine::Routine next = std::move(routines.front());
            routines.pop_front();
            co_await next;
        }
        // Also reached with an empty queue, where the loop would otherwise never give up control.
        co_await engine::EndOfFrame{};
    }
}

}  // namespace velmora
