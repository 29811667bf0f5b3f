#pragma once

// Keeps the backend's copy of the player's game in step with this device. What was booked since the backend's
// last confirmation is sent in small batches; what it confirms is dropped from the log.
//
// Two things can't be settled by sending records. If the backend refuses them, or the game was played further
// on another device, the player is asked (ValidationError). If the log has lost records, the backend gets the
// whole game instead.

#include <cstdint>
#include <string>

#include "gamedb/TransactionVerifier.h"
#include "online/line/RequestQueue.h"
#include "rules/Manager.h"

namespace velmora {

/// The game that belongs to an account of a social network or a store.
struct InfoResponse {
    uint64_t dbId = 0;  // its version; 0 when there is no game
    int32_t highestSector = 0;
    int32_t dimension = 0;
    std::string userId;

    void Fields(JsonFields& f) {
        f.Required("dbId", dbId), f("highestSector", highestSector), f("dimension", dimension);
        f("userId", userId);
    }
};

/// None when the backend didn't tell.
using GameInfoCallback = engine::Callback<const std::optional<InfoResponse>&>;

class NimbraGameDBService : public Manager<NimbraGameDBService> {
public:
    void Initialize();

    /// Sends without waiting for the next turn.
    bool FastSyncMode() const { return fastSyncMode; }
    void SetFastSyncMode(bool on);

    bool SyncAllowed() const { return syncAllowed; }
    void StopSyncing() { syncAllowed = false; }
    void ResumeSyncing() { syncAllowed = true; }

    /// Up to which version the backend has the game, once it has told.
    bool HasReceivedLastServerTransaction() const { return hasReceivedServerTransactionId; }
    uint64_t LastServerTransaction() const { return lastServerTransactionId; }

    /// The player has to decide which game goes on; until then nothing is sent.
    engine::Event<> ValidationError;
    bool HasValidationError() const { return hasValidationError; }
    void ClearValidationError();

    /// Asks for one part of the stored game. The event tells status and text of each answer.
    RequestQueue::Id RetrieveDB(const std::string& authType, const std::string& token,
                                const std::string& partitionId);
    engine::Event<int, const std::string&> DBPartitionRetrieved;

    RequestQueue::Id RetriveMetaDataWithFacebook(const std::string& token, GameInfoCallback callback) {
        return AskForInfo("infoFB", token, std::move(callback));
    }
    RequestQueue::Id RetriveMetaDataWithGoogle(const std::string& token, GameInfoCallback callback) {
        return AskForInfo("infoGoogle", token, std::move(callback));
    }

    /// Forgets what it knew of the backend: another game has taken this one's place.
    void Reset();

private:
    struct LastServerTransactionResponse;
    using VersionReply = Reply<LastServerTransactionResponse>;

    void syncStep();
    bool MayAsk() const;
    void AskForVersion();
    void OnVersion(const VersionReply& reply);
    bool IsOwnHistory(const LastServerTransactionResponse& answer) const;
    bool Follow(uint64_t version);

    void UploadNext(size_t atLeast);
    void UploadRecords(const transaction::TransactionList& records);
    void UploadWholeGame();
    void OnUploaded(const VersionReply& reply);
    void OnRefused(const VersionReply& reply);
    void RaiseValidationError();
    static RequestQueue::Id AskForInfo(const char* action, const std::string& token,
                                       GameInfoCallback callback);

    bool initialized = false;
    bool syncAllowed = true;
    bool fastSyncMode = false;
    bool hasValidationError = false;
    bool hasReceivedServerTransactionId = false;
    bool isLogIncomplete = false;  // what the backend confirmed can't be replayed from it
    uint64_t lastServerTransactionId = 0;
    int invalidTransactionIdCounter = 0;
    double nextUploadAt = 0;  // seconds since the program started
    RequestQueue::Id request = 0;
};

}  // namespace velmora
