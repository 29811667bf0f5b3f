#pragma once

// Disks take their time to make bytes safe, so the game goes on meanwhile: the work happens on a thread of
// its own, one piece after the other, and what follows from it on the game's thread again. Without a picture
// to keep smooth, all of it happens at once.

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
    /// The work touches nothing but files and what it holds itself. What comes next learns whether it went
    /// well, and may ask for more.
    void Do(std::function<bool()> work, std::function<void(bool)> next) {
        waiting.push_back({std::move(work), std::move(next)});
        Poll();
    }

    /// The same for what follows from a piece that has just ended: nothing that waits comes between them.
    void GoOn(std::function<bool()> work, std::function<void(bool)> next) {
        waiting.push_front({std::move(work), std::move(next)});
        Poll();
    }

    /// Goes on with what is ready. Costs nothing when there is nothing.
    void Poll() {
        using namespace std::chrono_literals;
        while (!waiting.empty()) {
            if (!running.valid()) Begin();
            if (running.wait_for(0s) == std::future_status::timeout) return;
            End();
        }
    }

    /// Waits until everything is done.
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
        // When the system has no thread left for us, the work waits for its result to be asked for.
        const auto policy = engine::Platform::Current().headless ? std::launch::deferred
                                                                 : std::launch::async | std::launch::deferred;
        running = std::async(policy, waiting.front().work);
    }
    void End() {
        bool done = false;
        try {
            done = running.get();
        } catch (const std::exception& fault) {  // no memory for a long file, for instance
            engine::LogError(std::string("Saving broke off: ") + fault.what());
        }
        const Piece piece = std::move(waiting.front());
        waiting.pop_front();
        piece.next(done);
    }

    std::deque<Piece> waiting;
    std::future<bool> running;
};

}  // namespace velmora::transaction
