#include "online/savegame/NimbraGameDBService.h"

#include <algorithm>
#include <memory>

#include "engine/Digests.h"
#include "engine/Log.h"
#include "engine/Platform.h"
#include "gamedb/TransactionDB.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/TransactionV1.h"
#include "online/ShortNames.h"
#include "online/requests/BackendLog.h"
#include "rules/FightTime.h"

namespace velmora {

using transaction::TransactionDB;
using transaction::TransactionDBManager;
using transaction::TransactionList;
using transaction::TransactionManager;

namespace {

constexpr const char* kPath = "/v2/gamedb";
constexpr int kBatch = 20;  // records in one upload; GetTransactions returns up to one more
constexpr size_t kMinRecordsToContinue = 5;
constexpr double kSecondsBetweenUploads = 5;
constexpr int kMaxUnexpectedIds = 2;
constexpr const char* kUnexpectedId = "ERR_UNEXPECTED_TRANSACTION_ID";

TransactionDBManager& Database() { return TransactionDBManager::Instance(); }

}  // namespace

struct NimbraGameDBService::LastServerTransactionResponse {
    uint64_t latestTransaction = 0;
    /// The version and the time of the last record that the backend has applied. If two devices have
    /// continued the same game in different ways, their records have equal versions, but different times.
    uint64_t lastRecord = 0;
    int64_t lastTimestamp = 0;

    void Fields(JsonFields& f) {
        f.Required("latestTransaction", latestTransaction);
        f("lastRecord", lastRecord), f("lastTimestamp", lastTimestamp);
    }
};

void NimbraGameDBService::Initialize() {
    if (std::exchange(initialized, true)) return;
    const auto step = engine::Callback<>::Of<&NimbraGameDBService::syncStep>(this);
    Backend().AddIntervall10Callback(step);
    Account().SessionIdReceived += step;
}

void NimbraGameDBService::SetFastSyncMode(bool on) {
    fastSyncMode = on;
    if (on) syncStep();
}

void NimbraGameDBService::syncStep() {
    if (hasValidationError || !MayAsk()) return;
    if (!hasReceivedServerTransactionId) return AskForVersion();
    if (fastSyncMode || engine::TheClock().SinceStart() >= nextUploadAt) UploadNext(1);
}

bool NimbraGameDBService::MayAsk() const { return Account().HasSessionId() && !Backend().IsPending(request); }

// ---- what the backend has ----

uint64_t NimbraGameDBService::MissingTransactions() const {
    const uint64_t booked = Database().LatestLiveTransaction();
    return booked - std::min(booked, lastServerTransactionId);
}

void NimbraGameDBService::AskForVersion() {
    request =
        Backend().Send(kPath, {{"action", "getLastTransactionId"}, {"sessionId", Account().SessionId()}},
                       this, &NimbraGameDBService::OnVersion);
}

void NimbraGameDBService::OnVersion(const VersionReply& reply) {
    if (reply.status == 401) return Account().InvalidateSession();
    if (!reply.answer) return;
    lastServerTransactionId = reply.answer->latestTransaction;
    if (!IsOwnHistory(*reply.answer) || !Follow(lastServerTransactionId)) return RaiseValidationError();
    hasReceivedServerTransactionId = true;
    syncStep();
}

/// Whether the records that the backend has beyond its last confirmation came from this device: then only a
/// response got lost. After a power cut, the backend may have records that this device has lost, and this
/// game has continued in another way.
bool NimbraGameDBService::IsOwnHistory(const LastServerTransactionResponse& answer) const {
    if (answer.latestTransaction <= Database().LatestAckTransaction() || answer.lastTimestamp == 0)
        return true;
    // Consecutive records were merged into one for the upload, and are merged in the same way again. That
    // never includes records from two runs of the game, since each run begins with a record of its own.
    const TransactionList sent = TransactionManager::Instance().GetTransactions(answer.lastRecord, 1);
    if (!sent.empty() && sent[0]->DBVersion() == answer.lastRecord)
        return sent[0]->Timestamp() == answer.lastTimestamp &&
               answer.lastRecord + sent[0]->DBIncrement() >= answer.latestTransaction;
    // Records that are no longer in the log were confirmed, even if the database that stores the confirmation
    // is lost.
    return answer.latestTransaction ==
           (sent.empty() ? Database().LatestLiveTransaction() : sent[0]->DBVersion());
}

/// Brings the acknowledged database to the backend's version. False when that is newer than this device's.
bool NimbraGameDBService::Follow(uint64_t version) {
    if (Database().LatestAckTransaction() >= version) return true;
    if (version > Database().LatestLiveTransaction()) return false;
    if (!Database().CanReapplyAcknowledgedDB(version)) isLogIncomplete = true;
    return true;
}

// ---- what the backend lacks ----

void NimbraGameDBService::UploadNext(size_t atLeast) {
    if (!syncAllowed || !MayAsk() || lastServerTransactionId >= Database().LatestLiveTransaction()) return;
    const TransactionList records =
        TransactionManager::Instance().GetTransactions(lastServerTransactionId, kBatch);
    if (isLogIncomplete || records.empty() || records.front()->DBVersion() != lastServerTransactionId)
        return UploadWholeGame();
    if (records.size() >= atLeast) UploadRecords(records);
}

void NimbraGameDBService::UploadRecords(const TransactionList& records) {
    std::string text = "[";
    for (const auto& record : records) {
        if (text.size() > 1) text += ',';
        text += record->ToJson();
    }
    text += ']';
    BackendLog::Log(text);
    request = Backend().Send(kPath,
                             {{"action", "applyTransactions"},
                              {"sessionId", Account().SessionId()},
                              {"b64coding", "1"},
                              {"transactions", engine::Base64(engine::BytesOf(text))}},
                             this, &NimbraGameDBService::OnUploaded);
}

void NimbraGameDBService::UploadWholeGame() {
    auto game = std::make_shared<TransactionDB>(Database().CopyOfLive());
    TransactionDB sent = *game;
    sent.User = {};  // the backend knows the account better
    uint64_t lastRecord = 0;
    int64_t lastTimestamp = 0;
    if (const auto last = TransactionManager::Instance().LastTransaction())
        lastRecord = last->DBVersion(), lastTimestamp = last->Timestamp();
    engine::LogWarning("The log has lost records: the backend gets the whole game");
    request = Backend().Send<LastServerTransactionResponse>(
        kPath,
        {{"action", "putDB"},
         {"sessionId", Account().SessionId()},
         {"latestTransaction", std::to_string(lastServerTransactionId)},
         {"lastRecord", std::to_string(lastRecord)},
         {"lastTimestamp", std::to_string(lastTimestamp)},
         {"db", engine::Base64(sent.Payload())}},
        this, [this, game](const VersionReply& reply) {
            if (reply.answer && reply.answer->latestTransaction == game->LatestTransaction()) {
                Database().AcknowledgeWhole(*game);
                isLogIncomplete = false;
            }
            // If the backend refuses even the whole game, there is nothing else to send.
            if (reply.status == 400 && reply.text.starts_with("ERR_") && reply.text != kUnexpectedId)
                return RaiseValidationError();
            OnUploaded(reply);
        });
}

void NimbraGameDBService::OnUploaded(const VersionReply& reply) {
    nextUploadAt = engine::TheClock().SinceStart() + kSecondsBetweenUploads;
    if (reply.status == 400) return OnRefused(reply);
    if (reply.status == 401) return Account().InvalidateSession();
    if (reply.status != 200) return;
    invalidTransactionIdCounter = 0;
    if (reply.answer) {
        lastServerTransactionId = reply.answer->latestTransaction;
        Database().ApplyAckTransactions(lastServerTransactionId);
        if (!Follow(lastServerTransactionId)) return RaiseValidationError();
    }
    UploadNext(fastSyncMode ? 1 : kMinRecordsToContinue);
}

void NimbraGameDBService::OnRefused(const VersionReply& reply) {
    if (reply.text.find("ERR_VALIDATION") != std::string::npos) {
        if (lastServerTransactionId != 0) return RaiseValidationError();
        isLogIncomplete = true;  // the backend has no game yet, so it gets the whole one
        return;
    }
    if (reply.text.find(kUnexpectedId) == std::string::npos) return;
    if (++invalidTransactionIdCounter > kMaxUnexpectedIds) return RaiseValidationError();
    hasReceivedServerTransactionId = false;  // an earlier answer may have got lost
}

void NimbraGameDBService::RaiseValidationError() {
    hasValidationError = true;
    ValidationError();
}

void NimbraGameDBService::ClearValidationError() {
    hasValidationError = false;
    invalidTransactionIdCounter = 0;
    nextUploadAt = 0;
}

void NimbraGameDBService::Reset() {
    Backend().CancelRequest(request);
    hasReceivedServerTransactionId = isLogIncomplete = false;
    lastServerTransactionId = 0;
    FightTime::SwapTimePassed();
    ClearValidationError();
}

// ---- stored games ----

RequestQueue::Id NimbraGameDBService::RetrieveDB(const std::string& authType, const std::string& token,
                                                 const std::string& partitionId) {
    return Backend().QueueRequest(
        kPath, {{"action", "getDB"}, {"authType", authType}, {"token", token}, {"partitionId", partitionId}},
        RequestQueue::AnswerCallback::Do(
            this, [this](int status, const std::string& text) { DBPartitionRetrieved(status, text); }));
}

RequestQueue::Id NimbraGameDBService::AskForInfo(const char* action, const std::string& token,
                                                 GameInfoCallback callback) {
    return Backend().Send<InfoResponse>(
        kPath, {{"action", action}, {"token", token}}, this, [callback](const auto& reply) {
            engine::LogInfo("Game info response: " + std::to_string(reply.status) + " " + reply.text);
            callback(reply.answer);
        });
}

}  // namespace velmora
