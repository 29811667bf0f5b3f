#pragma once

// Runs file work on a background thread, one task after the other, since waiting for the disk (fsync) would
// delay frames. Each task's callback then runs on the game's thread. A headless game has no frames to delay
// and runs everything at once on its own thread.

#include <chrono>
#include <deque>
#include <exception>
#include <functional>
#include <future>
#include <string>
#include <utility>

#include "engine/Log.h"
#include "engine/Platform.h"

namespace velmora::transaction {

class DiskWork {
public:
    /// Queues a task. `work` runs on another thread, so it may use only files and its own captures. `next`
    /// gets its result on the game's thread, and may queue more.
    void Do(std::function<bool()> work, std::function<void(bool)> next) {
        waiting.push_back({std::move(work), std::move(next)});
        Poll();
    }

    /// The same, but ahead of all waiting tasks. Call this only from a task's callback, for its next step: a
    /// running task must stay first in the queue.
    void GoOn(std::function<bool()> work, std::function<void(bool)> next) {
        waiting.push_front({std::move(work), std::move(next)});
        Poll();
    }

    /// Runs the callbacks of finished tasks and starts the next task. Doesn't wait for a running one.
    void Poll() {
        using namespace std::chrono_literals;
        while (!waiting.empty()) {
            if (!running.valid()) Begin();
            if (running.wait_for(0s) == std::future_status::timeout) return;
            End();
        }
    }

    /// Waits until all tasks and callbacks are done.
    void Finish() {
        while (!waiting.empty()) {
            if (!running.valid()) Begin();
            End();
        }
    }

    bool IsBusy() const { return !waiting.empty(); }

private:
    struct Piece {
        std::function<bool()> work;
        std::function<void(bool)> next;
    };

    void Begin() {
        // If the system can't create a thread, the task runs on the game's thread when its result is needed.
        const auto policy = engine::Platform::Current().headless ? std::launch::deferred
                                                                 : std::launch::async | std::launch::deferred;
        running = std::async(policy, waiting.front().work);
    }
    void End() {
        bool done = false;
        try {
            done = running.get();
        } catch (const std::exception& fault) {  // no memory for a long file, for instance
            engine::LogError(std::string("Saving failed: ") + fault.what());
        }
        const Piece piece = std::move(waiting.front());
        waiting.pop_front();
        piece.next(done);
    }

    std::deque<Piece> waiting;
    std::future<bool> running;
};

}  // namespace velmora::transaction
