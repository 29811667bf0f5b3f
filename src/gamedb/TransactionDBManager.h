#pragma once

// Owns the player's databases and is the only way to change them:
//
//     if (!TransactionDBManager::Instance().ApplyTransaction(UseBountyRushTransaction(item, rushes))) return;
//
// A transaction is tested, written to the log, and applied to the live database. When the game starts, what
// the log holds beyond the last save is applied again; so nothing is lost that was ever confirmed to a
// player.

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "engine/Callback.h"
#include "engine/Json.h"
#include "engine/Ref.h"
#include "engine/Routine.h"
#include "gamedb/DiskWork.h"
#include "gamedb/TransactionManager.h"
#include "gamedb/model/StoredTimes.h"

namespace velmora::transaction {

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

    /// The manager made last, of those that live; tests bring their own.
    static TransactionDBManager& Instance();
    TransactionDBManager();
    ~TransactionDBManager() override;

    /// Loads the databases and replays the log, over several frames. Ends Ready, or with a StartFault.
    engine::Routine Initialize();
    /// Why the game can't start, for the player to read; empty when nothing is wrong.
    const std::string& StartFault() const { return startFault; }
    /// What this start had to do about damaged files, for the player to know.
    enum class Repair { None, NothingLost, WentBack };
    Repair LastRepair() const { return lastRepair; }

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

    /// Whether the live database holds times that this moment hasn't reached.
    bool HasTimesAhead(const db::StoredTimes::Moment& now) const;

    /// True when the change is made, and stays made. From within another transaction's Apply it is refused;
    /// whoever is told of a change by AfterApply may book the next one.
    bool ApplyTransaction(TransactionV1& transaction);
    bool ApplyTransaction(TransactionV1&& transaction) { return ApplyTransaction(transaction); }
    bool CanApply(const TransactionV1& transaction) const;
    /// The disk takes no more records, so what is played now doesn't count. Ends with the next record that is
    /// written, or when somebody looks and finds room.
    bool IsDiskFull() const { return isDiskFull; }
    void LookForRoom();
    /// Makes everything applied so far safe from a power cut. Do this before a store is told that a purchase
    /// was delivered.
    bool SyncTransactions();
    /// Saves the live database before it returns, since the application may end at any moment from then on.
    /// It happens by itself when the application is paused or left.
    bool SaveNow();

    /// The backend has everything below that version: brings the acknowledged database there.
    void ApplyAckTransactions(uint64_t transactionId);
    /// The same without shortening the log; false when the log doesn't reach that version.
    bool CanReapplyAcknowledgedDB(uint64_t dbId);

    /// When the log has lost records, the backend gets the whole game instead, and has confirmed this copy.
    TransactionDB CopyOfLive() const;
    void AcknowledgeWhole(const TransactionDB& copy);

    /// A restore from the backend: the parts arrive one by one, and take effect all together or not at all.
    /// A part that doesn't fit answers false, and so does the end of the restore then.
    void BeginServerRecovery();
    bool OverwriteUserData(const engine::Json& partition);
    bool OverwriteInventoryData(const engine::Json& partition);
    bool OverwriteShipData(const engine::Json& partition);
    bool OverwriteTutorialData(const engine::Json& partition);
    bool OverwriteStatisticsData(const engine::Json& partition);
    bool OverwriteMessagesData(const engine::Json& partition);
    void OverwriteMqMessagesdata(db::MQMessages messages);
    void OverwriteDBId(uint64_t id);
    /// Afterwards the databases must be initialized anew.
    bool EndServerRecovery();

    /// Starts the player's state anew, on disk as well, with an empty log.
    bool ResetDBs();
    /// False while the databases aren't loaded, and when the disk refuses.
    bool SetUserData(const std::string& userName, const std::string& password);

private:
    friend class TransactionManager;

    void setState(State next);
    void FailStart(std::string fault);
    bool migrateOldDBFiles();
    engine::Routine loadDB();
    engine::Routine verifyTransactions();
    engine::Routine recoverLiveDB(const TransactionVerifier& log);
    /// What can be read of it.
    engine::Routine ReapplyLog(bool& isRead);
    bool EndInfiniteCredits();
    bool readyState();
    bool FitsTheLog(const TransactionVerifier& log) const;

    void RegisterAutoSave();
    void AutoSave();
    void SuspendSave() { SaveNow(); }
    bool SaveDB(TransactionDB& db);
    void SaveLater(TransactionDB& db, std::function<void()> next = {});
    void PruneLater(const std::shared_ptr<TransactionManager::Rewrite>& rewrite);
    void RepairAfterFailedApply(uint64_t version);

    void ReapplyAcknowledged(uint64_t dbId);
    void SaveAcknowledged(uint64_t confirmed);
    bool Overwrite(db::DatabasePart& part, const engine::Json& partition);
    bool ReplaceEverything(const TransactionDB& next);
    bool FinishReplacing();

    TransactionDBManager* outer;
    State state = State::Initializing;
    std::string startFault;
    TransactionManager transactions;
    std::unique_ptr<TransactionDB> liveDB, acknowledgedDB, recoveryDB;
    Repair lastRepair = Repair::None;
    bool isDiskFull = false;
    bool recoveryFits = false;
    bool showsPassword = false;  // an old file does
    bool lacksLive = false;      // there were databases, but no live one that is any good
    bool autoSaveRegistered = false;
    DiskWork disk;
};

}  // namespace velmora::transaction
