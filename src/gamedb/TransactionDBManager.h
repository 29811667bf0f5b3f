#pragma once

// Owns the player's databases and is the only way to change them:
//
//     if (!TransactionDBManager::Instance().ApplyTransaction(UseBountyRushTransaction(item, rushes))) return;
//
// A transaction is checked, written to the log, and applied to the live database. When the game starts, the
// log's records since the last save are applied again, so no change is lost that the player has seen succeed.

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "engine/Callback.h"
#include "engine/Json.h"
#include "engine/Ref.h"
#include "engine/Routine.h"
#include "gamedb/TransactionManager.h"

namespace velmora::transaction {

class DiskWork;
class TransactionDB;
class TransactionV1;
namespace db {
class DatabasePart;
class Inventory;
class MQMessages;
class Messages;
class ShipData;
class Statistics;
class TutorialData;
class UserData;
}  // namespace db

class TransactionDBManager : public engine::Living {
public:
    enum class State : int32_t {
        Initializing = 0,
        Loading_DB = 1,
        Verifying_Transactions = 2,
        Migrate_Old_DB = 3,
        Recover_Live_DB = 4,
        Ready = 5,
        Server_Recovery = 6,
    };

    /// The newest manager that still exists, so that a test can create its own.
    static TransactionDBManager& Instance();
    TransactionDBManager();
    ~TransactionDBManager() override;

    /// Loads the databases and replays the log, over several frames. Ends Ready, unless a file can't be read
    /// or written; then nothing is lost.
    engine::Routine Initialize();
    /// The live database was lost, and this start went back to an older state. To be shown to the player.
    bool WentBack() const { return wentBack; }

    State CurrentState() const { return state; }
    bool IsReady() const { return state == State::Ready; }
    engine::Event<> StateChanged;

    uint64_t LatestLiveTransaction() const;
    uint64_t LatestAckTransaction() const;
    const db::UserData& User() const;
    const db::Inventory& Inventory() const;
    const db::ShipData& ShipData() const;
    const db::TutorialData& TutorialData() const;
    const db::Statistics& Statistics() const;
    const db::Messages& Messages() const;
    const db::MQMessages& MQMessages() const;

    /// True when the change is written to the log and applied. Refused from within another transaction's
    /// Apply, but callbacks of AfterApply may apply the next one.
    bool ApplyTransaction(TransactionV1& transaction);
    bool ApplyTransaction(TransactionV1&& transaction) { return ApplyTransaction(transaction); }
    bool CanApply(const TransactionV1& transaction) const;
    /// The log can't be written, so transactions are refused and nothing that the player does now counts.
    /// Reset by the next record that is written, or when CheckDiskSpace finds space.
    bool IsDiskFull() const { return isDiskFull; }
    void CheckDiskSpace();
    /// Saves the live database before it returns. Do this before a store is told that a purchase was
    /// delivered. It happens by itself when the application is paused or closed.
    bool SaveNow();

    /// The backend has confirmed everything below that version: replays the log into the acknowledged
    /// database up to there, and drops records from the log that are no longer needed.
    void ApplyAckTransactions(uint64_t transactionId);
    /// The same without shortening the log; false when the log doesn't reach that version.
    bool CanReapplyAcknowledgedDB(uint64_t dbId);

    /// When the log has lost records, the backend gets a copy of the whole database instead. Once it has
    /// confirmed that copy, pass it to AcknowledgeWhole.
    TransactionDB CopyOfLive() const;
    void AcknowledgeWhole(const TransactionDB& copy);

    /// A restore from the backend: the parts arrive one by one, and take effect all together or not at all. A
    /// function returns false when its part doesn't fit, and EndServerRecovery then does, too.
    void BeginServerRecovery();
    bool OverwriteUserData(const engine::Json& partition);
    bool OverwriteInventoryData(const engine::Json& partition);
    bool OverwriteShipData(const engine::Json& partition);
    bool OverwriteTutorialData(const engine::Json& partition);
    bool OverwriteStatisticsData(const engine::Json& partition);
    bool OverwriteMessagesData(const engine::Json& partition);
    void OverwriteMqMessagesdata(db::MQMessages messages);
    void OverwriteDBId(uint64_t id);
    /// Call Initialize again afterwards.
    bool EndServerRecovery();

    /// Resets the player's state, also on disk, and starts an empty log.
    bool ResetDBs();
    /// False while the databases aren't loaded, and when they can't be saved.
    bool SetUserData(const std::string& userName, const std::string& password);

private:
    friend class TransactionManager;

    void setState(State next);
    void FailStart();
    bool migrateOldDBFiles();
    engine::Routine loadDB();
    engine::Routine verifyTransactions();
    engine::Routine recoverLiveDB(const TransactionVerifier& log);
    bool FitsTheLog(const TransactionVerifier& log) const;

    void RegisterAutoSave();
    void AutoSave();
    bool SaveDB(TransactionDB& db);
    void SaveLater(TransactionDB& db, std::function<void()> next = {});
    void PruneLater(const std::shared_ptr<TransactionManager::Rewrite>& rewrite);

    void ReapplyAcknowledged(uint64_t dbId);
    void SaveAcknowledged(uint64_t confirmed);
    bool Overwrite(db::DatabasePart& part, const engine::Json& partition);
    bool ReplaceEverything(const TransactionDB& next);
    bool FinishReplacing();

    TransactionDBManager* outer;
    State state = State::Initializing;
    TransactionManager transactions;
    std::unique_ptr<TransactionDB> liveDB, acknowledgedDB, recoveryDB;
    bool hasFailed = false;  // the start: a file can't be read or written
    bool wentBack = false;
    bool isDiskFull = false;
    bool recoveryFits = false;
    bool autoSaveRegistered = false;
    std::unique_ptr<DiskWork> disk;
};

}  // namespace velmora::transaction
