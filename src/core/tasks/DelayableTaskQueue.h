#pragma once

// Tasks that are called each frame until their work is done. At most one finishes in a frame.

#include <deque>
#include <functional>
#include <utility>

namespace velmora::util {

class DelayableTaskQueue {
public:
    /// Returns true once its work is done, false to be called again in a later frame.
    using DelayableTask = std::function<bool()>;

    void AddDelayableTask(DelayableTask task) { delayableTasks.push_back(std::move(task)); }

    void ProcessTasks() {
        // A task may add others while it runs. A deque doesn't move it in memory then.
        for (size_t i = 0; i < delayableTasks.size(); ++i) {
            if (!delayableTasks[i]()) continue;
            delayableTasks.erase(delayableTasks.begin() + static_cast<std::ptrdiff_t>(i));
            return;
        }
    }

private:
    std::deque<DelayableTask> delayableTasks;
};

}  // namespace velmora::util
