#pragma once

// The backend's shelf for savegames from before there was a database: one file for each part of the game.

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/Callback.h"
#include "online/line/Request.h"
#include "rules/Manager.h"

namespace velmora {

struct SaveGameData {
    std::string fileId;
    std::string data;     // Base64
    double playtime = 0;  // a plain number, unlike those of the database
    std::string gameVersion;

    void Fields(JsonFields& f) {
        f.Required("fileId", fileId), f.Required("data", data);
        f("playtime", playtime), f("gameVersion", gameVersion);
    }
};

struct SyncResponse {
    std::vector<SaveGameData> files;
    void Fields(JsonFields& f) { f.Required("files", files); }
};

struct SaveGameSummaryResponse {
    struct KeyValuePair {
        std::string key, value;
        void Fields(JsonFields& f) { f.Required("key", key), f("value", value); }
    };
    std::vector<KeyValuePair> meta;
    void Fields(JsonFields& f) { f.Required("meta", meta); }
};

class NimbraSavegameService : public Manager<NimbraSavegameService> {
public:
    /// Nothing has to be prepared.
    void Initialize() {}

    engine::Event<> NewerCloudSaveGameStateDetected;
    bool HasNewerCloudSaveState() const { return hasNewerCloudSaveState; }
    void ClearConflict() { hasNewerCloudSaveState = false; }
    /// What the backend's game is like: "Dimension", "HighestSector". None when it never told.
    std::optional<std::string> GetServerStateMeta(const std::string& key) const;

    void updateServerState(const std::string& fileId, const std::string& hash, int64_t playtime) {
        serverStateCache[fileId] = {playtime, hash};
    }
    bool isOutdatedOnServer(const std::string& fileId, const std::string& hash, int64_t playtime) const;
    bool isNewerOnServer(const std::string& fileId, const std::string& hash, int64_t playtime) const;
    /// Raises NewerCloudSaveGameStateDetected when the backend's is newer than one on this device.
    void checkIfServerStateIsNewer();

    /// Purchases and changes of the hangar call this. The database has them already.
    void NotifyPriotiyPush() {}

    using Files = std::optional<std::vector<SaveGameData>>;
    /// All of the account's files; none when the backend refuses.
    void SyncFiles(engine::Callback<const Files&> callback);

    using Meta = std::map<std::string, std::string>;
    /// What the game is like that belongs to the player's sign-in at the social network. Empty without a
    /// sign-in, and when the backend refuses.
    void GetSavegameMeta(engine::Callback<const Meta&> callback);

private:
    struct ServerFileState {
        int64_t Playtime = 0;
        std::string Hash;
    };

    std::map<std::string, ServerFileState> serverStateCache;
    Meta serverStateMeta;
    bool hasNewerCloudSaveState = false;
};

}  // namespace velmora
