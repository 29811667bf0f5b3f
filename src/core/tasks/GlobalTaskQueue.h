#pragma once

// Runs long pieces of work one after another, however many frames each takes: the start of the program, each
// change of scene.

#include <deque>

#include "core/scene/SingleComponent.h"
#include "core/tasks/DelayableTaskQueue.h"
#include "engine/Routine.h"

namespace velmora {

class GlobalTaskQueue : public SingleComponent<GlobalTaskQueue> {
public:
    static constexpr const char* kObjectName = "GlobalTaskQueue";

    /// Starts when all routines before it have ended.
    void QueueRoutine(engine::Routine routine) { routines.push_back(std::move(routine)); }
    void AddDelayableTask(util::DelayableTaskQueue::DelayableTask task) {
        delayableTaskQueue.AddDelayableTask(std::move(task));
    }

    void OnStart() override { StartRoutine(Work()); }
    void OnUpdate() override { delayableTaskQueue.ProcessTasks(); }

private:
    engine::Routine Work();

    std::deque<engine::Routine> routines;
    util::DelayableTaskQueue delayableTaskQueue;
};

}  // namespace velmora
