/*
 * Drives saving from the frame loop: Update counts time for the auto-save event and the delayed
 * jobs, while a pause or exit runs them without waiting. Jobs lie in a map with one slot per
 * aspect, and RunJobs takes the due ones out before calling them. Separately, a table of getters,
 * indexed like kDataManagers, leads to the managers that can be refreshed.
 */
#include "gamedb/SaveGameManager.h"

#include <algorithm>
#include <utility>

#include "gamedb/legacy/SaveGameUtil.h"

namespace velmora::savegame {

namespace {
constexpr float kAutoSaveSeconds = 10;
}

SaveGameManager& SaveGameManager::Instance() {
    static SaveGameManager manager;
    return manager;
}

void SaveGameManager::Update(float frameSeconds) {
    elapsedTime += frameSeconds;
    if (elapsedTime > kAutoSaveSeconds) {
        // Subtracting keeps the remainder: 10.02 leaves 0.02. A single frame of 25 seconds leaves
        // 15, so the next frame saves again.
        elapsedTime -= kAutoSaveSeconds;
        autoSaveCallbacks();
    }
    for (auto& [aspect, job] : jobs) job.Timeout -= frameSeconds;
    RunJobs(true);
}

void SaveGameManager::OnApplicationPause(bool paused) {
    if (paused) RunPauseSequence();
}

void SaveGameManager::RunPauseSequence() {
    RunJobs(false);
    prioritySuspendCallbacks();
    autoSaveCallbacks();
    suspendCallbacks();
}

void SaveGameManager::AddDelayedStoreJob(SaveGameAspect aspect, SaveCallback callback, float timeout) {
    // Overwrites callback and timeout together, so the countdown starts anew. A timeout of 0 runs
    // at the next Update.
    jobs[aspect] = {std::move(callback), timeout};
}

/// A job may schedule itself again while it runs, so it is removed from the list first.
void SaveGameManager::RunJobs(bool onlyOverdue) {
    if (jobs.empty()) return;
    std::vector<SaveCallback> due;
    std::erase_if(jobs, [&](const auto& entry) {
        const bool runs = !onlyOverdue || entry.second.Timeout <= 0;
        // Only collected here: a callback that adds a job would change the map while erase_if
        // still walks through it.
        if (runs) due.push_back(entry.second.Callback);
        return runs;
    });
    for (const SaveCallback& callback : due) callback();
}

bool SaveGameManager::AddDataManager(std::string_view id, DataManagerGetter manager) {
    const auto found = std::find(kDataManagers.begin(), kDataManagers.end(), id);
    if (found == kDataManagers.end()) return false;
    // The slot has the same index as the id; registering an id again replaces its getter.
    dataManagers[found - kDataManagers.begin()] = std::move(manager);
    return true;
}

void SaveGameManager::RefreshDataManagers() {
    for (const DataManagerGetter& getter : dataManagers) {
        // The getter is asked on each refresh, and may return null while there is no manager.
        ISaveGameDataManager* manager = getter ? getter() : nullptr;
        if (manager && manager->supportsRefresh()) manager->RefreshData();
    }
}

std::vector<SaveGameManager::FileState> SaveGameManager::GetFileStates() {
    std::vector<FileState> states;
    for (const std::string_view id : kDataManagers) {
        const engine::Json savegame = SaveGameUtil::LoadDataFromFile(std::string(id));
        if (savegame.Is(engine::Json::Kind::Null)) continue;
        const engine::Json* playtime = savegame.Find("PlayTime");
        // The playtime may have either spelling; "PlayTime" wins if both exist.
        states.push_back(
            {std::string(id), (playtime ? *playtime : savegame["playTime"]).Long(), savegame["Hash"].Text()});
    }
    return states;
}

}  // namespace velmora::savegame
