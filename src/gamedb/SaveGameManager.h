#pragma once

// Decides when the game is saved: every ten seconds, and when the application is paused or closed. It also
// knows the managers that once had a savegame file of their own.

#include <array>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Callback.h"

namespace velmora::savegame {

enum class SaveGameAspect { Version = 0, Currencies = 1, Ship = 2, Tutorial = 3, Settings = 4 };

/// A manager that once had a savegame of its own.
class ISaveGameDataManager {
public:
    virtual ~ISaveGameDataManager() = default;
    virtual bool supportsRefresh() const { return false; }
    /// Reads its state again, after savegames were restored from the backend.
    virtual void RefreshData() = 0;
    virtual void SaveData() = 0;
};

class SaveGameManager {
public:
    using SaveCallback = engine::Callback<>;

    static SaveGameManager& Instance();

    /// Once a frame.
    void Update(float frameSeconds);
    void OnApplicationPause(bool paused);
    void OnExit() { RunPauseSequence(); }

    void AddAutoSaveCallback(SaveCallback callback) { autoSaveCallbacks += std::move(callback); }
    void RemoveAutoSaveCallback(const SaveCallback& callback) { autoSaveCallbacks -= callback; }
    void AddSuspendCallback(SaveCallback callback) { suspendCallbacks += std::move(callback); }
    void RemoveSuspendCallback(const SaveCallback& callback) { suspendCallbacks -= callback; }
    void AddPrioritySuspendCallback(SaveCallback callback) {
        prioritySuspendCallbacks += std::move(callback);
    }
    void RemovePrioritySuspendCallback(const SaveCallback& callback) { prioritySuspendCallbacks -= callback; }
    /// Runs the callback once: that many seconds from now, or earlier if the application is paused or closed.
    /// Replaces the aspect's earlier job.
    void AddDelayedStoreJob(SaveGameAspect aspect, SaveCallback callback, float timeout);
    /// Screens call this when something valuable changed. Does nothing: the transaction log already holds it.
    void NotifyPrioritySave() {}

    /// The ids of the managers that had savegames, in the order in which they load.
    static constexpr std::array<std::string_view, 14> kDataManagers = {
        "CTX",       "OBJ",     "BOO",   "PROG",         "SHIP", "TUT",          "CUR",
        "NB_DEVMSG", "NB_USER", "PROMO", "NB_BROADCAST", "SET",  "DAILY_RAFFLE", "CHEST"};
    using DataManagerGetter = std::function<ISaveGameDataManager*()>;
    /// Registers the manager for one of these ids; false for any other id.
    bool AddDataManager(std::string_view id, DataManagerGetter manager);
    void RefreshDataManagers();

    struct FileState {
        std::string FileId;
        int64_t Playtime = 0;
        std::string Hash;  // the oldest savegames have none
    };
    /// The old savegames on this device that haven't been migrated to the database yet.
    static std::vector<FileState> GetFileStates();

private:
    struct SaveGameJob {
        SaveCallback Callback;
        float Timeout = 0;
    };

    void RunPauseSequence();
    void RunJobs(bool onlyOverdue);

    std::map<SaveGameAspect, SaveGameJob> jobs;
    engine::Event<> autoSaveCallbacks, prioritySuspendCallbacks, suspendCallbacks;
    float elapsedTime = 0;
    std::array<DataManagerGetter, kDataManagers.size()> dataManagers;
};

}  // namespace velmora::savegame
