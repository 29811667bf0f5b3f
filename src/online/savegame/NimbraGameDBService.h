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
#include "online/requests/RequestQueue.h"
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

/// Gets none when the backend has sent no valid answer.
using GameInfoCallback = engine::Callback<const std::optional<InfoResponse>&>;

class NimbraGameDBService : public Manager<NimbraGameDBService> {
public:
    void Initialize();

    /// In this mode, records are sent without a pause between the uploads.
    bool FastSyncMode() const { return fastSyncMode; }
    void SetFastSyncMode(bool on);

    bool SyncAllowed() const { return syncAllowed; }
    void StopSyncing() { syncAllowed = false; }
    void ResumeSyncing() { syncAllowed = true; }

    /// The version of the backend's copy, once the backend has answered.
    bool HasReceivedLastServerTransaction() const { return hasReceivedServerTransactionId; }
    uint64_t LastServerTransaction() const { return lastServerTransactionId; }
    /// How many transactions of this device the backend's copy doesn't have yet; 0 when it is ahead.
    uint64_t MissingTransactions() const;

    /// The player has to decide which game goes on; until then nothing is sent.
    engine::Event<> ValidationError;
    bool HasValidationError() const { return hasValidationError; }
    void ClearValidationError();

    /// Requests one part of the stored game. The event has the status and the text of each response.
    RequestQueue::Id RetrieveDB(const std::string& authType, const std::string& token,
                                const std::string& partitionId);
    engine::Event<int, const std::string&> DBPartitionRetrieved;

    RequestQueue::Id RetriveMetaDataWithFacebook(const std::string& token, GameInfoCallback callback) {
        return AskForInfo("infoFB", token, std::move(callback));
    }
    RequestQueue::Id RetriveMetaDataWithGoogle(const std::string& token, GameInfoCallback callback) {
        return AskForInfo("infoGoogle", token, std::move(callback));
    }

    /// Forgets the state of the backend's copy, after another game has taken the place of this one.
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
    RequestQueue::Id AskForInfo(const char* action, const std::string& token, GameInfoCallback callback);

    bool initialized = false;
    bool syncAllowed = true;
    bool fastSyncMode = false;
    bool hasValidationError = false;
    bool hasReceivedServerTransactionId = false;
    bool isLogIncomplete = false;  // records are missing, so the whole game is sent
    uint64_t lastServerTransactionId = 0;
    int invalidTransactionIdCounter = 0;
    double nextUploadAt = 0;  // seconds since the program started
    RequestQueue::Id request = 0;
};

}  // namespace velmora
