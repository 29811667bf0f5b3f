#pragma once

// Tasks that are asked each frame whether they are done by now. At most one gets done a frame.

#include <deque>
#include <functional>
#include <utility>

namespace velmora::util {

class DelayableTaskQueue {
public:
    /// Answers true once it has done its work, false to be asked again in a later frame.
    using DelayableTask = std::function<bool()>;

    void AddDelayableTask(DelayableTask task) { delayableTasks.push_back(std::move(task)); }

    void ProcessTasks() {
        // A task may add others, so those that are there already must keep their place in memory.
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
