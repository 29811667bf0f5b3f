#pragma once

// The backend's storage for savegame files, which the game used before it had a database: one file for each
// part of the game.

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/Callback.h"
#include "online/requests/Reply.h"
#include "rules/Manager.h"

namespace velmora {

struct SaveGameData {
    std::string fileId;
    std::string data;     // Base64
    double playtime = 0;  // a plain JSON number, unlike 64-bit numbers in the database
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
    void Initialize() {}

    engine::Event<> NewerCloudSaveGameStateDetected;
    bool HasNewerCloudSaveState() const { return hasNewerCloudSaveState; }
    void ClearConflict() { hasNewerCloudSaveState = false; }
    /// Progress of the backend's game, by the keys "Dimension" and "HighestSector". Always none, since no
    /// response of the backend fills in serverStateMeta.
    std::optional<std::string> GetServerStateMeta(const std::string& key) const;

    void updateServerState(const std::string& fileId, const std::string& hash, int64_t playtime) {
        serverStateCache[fileId] = {playtime, hash};
    }
    bool isOutdatedOnServer(const std::string& fileId, const std::string& hash, int64_t playtime) const;
    bool isNewerOnServer(const std::string& fileId, const std::string& hash, int64_t playtime) const;
    /// Raises NewerCloudSaveGameStateDetected when one of the backend's files is newer than this device's.
    void checkIfServerStateIsNewer();

    /// Called after purchases and changes in the hangar. Does nothing, since the database has saved them
    /// already.
    void NotifyPriotiyPush() {}

    using Files = std::optional<std::vector<SaveGameData>>;
    /// All of the account's files; none when the backend refuses.
    void SyncFiles(engine::Callback<const Files&> callback);

    using Meta = std::map<std::string, std::string>;
    /// Progress of the game that is linked to the player's identity at the social network. Empty without a
    /// sign-in there, and when the backend refuses.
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
