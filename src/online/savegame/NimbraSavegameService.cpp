/*
 * Compares this device's savegame files with what updateServerState has recorded of the backend's,
 * and fetches the account's files and the linked game's progress. The comparisons read only that
 * cache and send no request, so they are as current as the last recorded state. The two fetches
 * hand over their result through a callback, which has to cope with a refusal by the backend.
 */
#include "online/savegame/NimbraSavegameService.h"

#include <algorithm>

#include "engine/Platform.h"
#include "gamedb/SaveGameManager.h"
#include "online/ShortNames.h"
#include "online/account/FBManager.h"
#include "online/requests/AdminHelper.h"
#include "online/requests/BackendKeys.h"

namespace velmora {

std::optional<std::string> NimbraSavegameService::GetServerStateMeta(const std::string& key) const {
    const auto found = serverStateMeta.find(key);
    return found == serverStateMeta.end() ? std::nullopt : std::optional(found->second);
}

// A file that the cache doesn't know counts as outdated. With equal hashes the playtime doesn't
// matter.
bool NimbraSavegameService::isOutdatedOnServer(const std::string& fileId, const std::string& hash,
                                               int64_t playtime) const {
    const auto found = serverStateCache.find(fileId);
    return found == serverStateCache.end() ||
           (found->second.Hash != hash && found->second.Playtime < playtime);
}

// Here an unknown file gives false. Suppose the hashes differ and the cache has playtime 500: with
// 400 here the backend's file is newer, with 600 it is outdated, and with 500 both methods say
// false.
bool NimbraSavegameService::isNewerOnServer(const std::string& fileId, const std::string& hash,
                                            int64_t playtime) const {
    const auto found = serverStateCache.find(fileId);
    return found != serverStateCache.end() && found->second.Hash != hash && found->second.Playtime > playtime;
}

void NimbraSavegameService::checkIfServerStateIsNewer() {
    const auto isNewer = [this](const savegame::SaveGameManager::FileState& own) {
        return isNewerOnServer(own.FileId, own.Hash, own.Playtime);
    };
    if (!std::ranges::any_of(savegame::SaveGameManager::GetFileStates(), isNewer)) return;
    // Set before the event is raised, so that its handlers already see the conflict. It stays
    // until ClearConflict.
    hasNewerCloudSaveState = true;
    NewerCloudSaveGameStateDetected();
}

void NimbraSavegameService::SyncFiles(engine::Callback<const Files&> callback) {
    Backend().QueueRawRequest(
        "/v2/savegame",
        admintool::AdminHelper::GetSignedBody(BackendKeys::Instance().SigningKey,
                                              {{"action", "sync"}, {"sessionId", Account().SessionId()}},
                                              Backend().ServerUtcNow()),
        RequestQueue::AnswerCallback::Do([callback](int status, const std::string& text) {
            // A refusal becomes none, which a caller can tell from an empty list of files.
            const auto reply = ReadReply<SyncResponse>(status, text);
            callback(reply.answer ? Files(reply.answer->files) : std::nullopt);
        }));
}

void NimbraSavegameService::GetSavegameMeta(engine::Callback<const Meta&> callback) {
    const FBManager& network = FBManager::Instance();
    // Here the callback runs before this method returns, without a request.
    if (!network.IsLoggedIn()) return callback({});
    Backend().Send<SaveGameSummaryResponse>(
        "/v2/savegame?fbToken=" + engine::UrlEscape(network.AccessToken()), {}, this,
        [callback](const auto& reply) {
            Meta meta;
            if (reply.answer)
                for (const auto& pair : reply.answer->meta) meta[pair.key] = pair.value;
            callback(meta);
        });
}

}  // namespace velmora
