#include "gamedb/TransactionDBManager.h"

#include <algorithm>
#include <utility>

#include "device/SecureKeys.h"
#include "engine/EnumNames.h"
#include "engine/Log.h"
#include "engine/Platform.h"
#include "engine/SafeFiles.h"
#include "gamedb/DiskWork.h"
#include "gamedb/SaveGameManager.h"
#include "gamedb/TransactionDB.h"
#include "gamedb/WithDigest.h"

namespace velmora::transaction {

using engine::EndOfFrame;
using engine::Routine;
using engine::TheFiles;

namespace {

const char* const kLive = "LIVE";
const char* const kAcknowledged = "ACK";
/// A state that is to replace both databases and the log. Once this file exists, the replacement is always
/// completed, if necessary at the next start.
const char* const kReplacement = "RESTORED.db";

TransactionDBManager* current = nullptr;

}  // namespace

TransactionManager& TransactionManager::Instance() { return TransactionDBManager::Instance().transactions; }

TransactionDBManager& TransactionDBManager::Instance() {
    if (!current) static TransactionDBManager application;
    return *current;
}

TransactionDBManager::TransactionDBManager()
    : outer(std::exchange(current, this)),
      liveDB(std::make_unique<TransactionDB>(kLive)),
      acknowledgedDB(std::make_unique<TransactionDB>(kAcknowledged)),
      disk(std::make_unique<DiskWork>()) {}

TransactionDBManager::~TransactionDBManager() { current = outer; }

uint64_t TransactionDBManager::LatestLiveTransaction() const { return liveDB->LatestTransaction(); }
uint64_t TransactionDBManager::LatestAckTransaction() const { return acknowledgedDB->LatestTransaction(); }
const db::UserData& TransactionDBManager::User() const { return liveDB->User; }
const db::Inventory& TransactionDBManager::Inventory() const { return liveDB->Inventory; }
const db::ShipData& TransactionDBManager::ShipData() const { return liveDB->ShipData; }
const db::TutorialData& TransactionDBManager::TutorialData() const { return liveDB->TutorialData; }
const db::Statistics& TransactionDBManager::Statistics() const { return liveDB->Statistics; }
const db::Messages& TransactionDBManager::Messages() const { return liveDB->Messages; }
const db::MQMessages& TransactionDBManager::MQMessages() const { return liveDB->MQMessages; }

void TransactionDBManager::setState(State next) {
    engine::LogInfo("Switch DB State: " + std::string(engine::EnumName(next)));
    state = next;
    StateChanged();
}

// --- Start ---

Routine TransactionDBManager::Initialize() {
    disk->Finish();
    hasFailed = false;
    setState(State::Initializing);
    DeleteUnfinished(TheFiles());
    if (!FinishReplacing() || !migrateOldDBFiles()) {
        FailStart();
        co_return;
    }
    co_await loadDB();
    if (!hasFailed) co_await verifyTransactions();
}

void TransactionDBManager::FailStart() {
    engine::LogError("The saved game can't be read or written");
    hasFailed = true;
}

/// The oldest versions had a single database, in "a.db" and "b.db". Each file is copied to both databases and
/// then deleted. If that is interrupted, the next start continues it.
bool TransactionDBManager::migrateOldDBFiles() {
    const bool oldFiles = TheFiles().Exists("a.db") || TheFiles().Exists("b.db");
    if (!oldFiles && TransactionDB::ExistsDBFiles(kLive)) return true;
    setState(State::Migrate_Old_DB);
    for (const int copy : {0, 1}) {
        const std::string old = copy == 0 ? "a.db" : "b.db";
        if (!TheFiles().Exists(old)) continue;
        const auto bytes = TheFiles().Read(old);
        if (!bytes) return false;
        if (bytes->empty()) {
            if (!SetAside(TheFiles(), old)) return false;
            continue;
        }
        for (const char* name : {kAcknowledged, kLive}) {
            const std::string path = TransactionDB::GetDBFilePath(name, copy);
            if (!TheFiles().Exists(path) && !ReplaceFile(TheFiles(), path, *bytes)) return false;
        }
        if (!TheFiles().Sync(old) || !TheFiles().Delete(old)) return false;
    }
    return true;
}

Routine TransactionDBManager::loadDB() {
    setState(State::Loading_DB);
    liveDB = std::make_unique<TransactionDB>(kLive);
    acknowledgedDB = std::make_unique<TransactionDB>(kAcknowledged);
    const bool isThereAny =
        TransactionDB::ExistsDBFiles(kLive) || TransactionDB::ExistsDBFiles(kAcknowledged);
    const bool isLiveGood = liveDB->TryLoad(kLive);
    wentBack = isThereAny && !isLiveGood;
    co_await EndOfFrame{};
    acknowledgedDB->TryLoad(kAcknowledged);
    if (isLiveGood) acknowledgedDB->User = liveDB->User;  // SetUserData saves the live one first
    // The password's key may be in a file that can't be read now. Without the password, the game would create
    // another account.
    const bool lacksKey = acknowledgedDB->User.IsPasswordLocked() && !SecureKeys::Instance().Protect("");
    if (liveDB->CouldNotRead() || acknowledgedDB->CouldNotRead() || lacksKey) {
        FailStart();
        co_return;
    }
    co_await EndOfFrame{};
}

bool TransactionDBManager::FitsTheLog(const TransactionVerifier& log) const {
    return log.TransactionCount() == 0 || log.NextVersion() == LatestLiveTransaction();
}

Routine TransactionDBManager::verifyTransactions() {
    setState(State::Verifying_Transactions);
    TransactionVerifier log(TransactionManager::GetFileName(), LatestLiveTransaction());
    bool isValid = false;
    co_await transactions.EnsureValidTransactionFile(log, isValid);
    if (!isValid) {
        FailStart();
        co_return;
    }
    // Without any record in the log, or without its end, it is unknown how far a lost live database was.
    if (log.TransactionCount() > 0 && log.ValidSize() == log.FileSize()) wentBack = false;
    co_await EndOfFrame{};  // no frame does two of these steps
    co_await liveDB->ReapplyTransactionsCo(log.ValidatedTransactions());
    co_await EndOfFrame{};
    if (LatestLiveTransaction() < LatestAckTransaction() || !FitsTheLog(log)) co_await recoverLiveDB(log);
    if (hasFailed) co_return;
    RegisterAutoSave();
    setState(State::Ready);
}

/// The live database doesn't fit the log. The player keeps whichever got further: the live database, or the
/// acknowledged one after the log was replayed into it.
Routine TransactionDBManager::recoverLiveDB(const TransactionVerifier& log) {
    setState(State::Recover_Live_DB);
    auto before = std::exchange(liveDB, std::make_unique<TransactionDB>(kLive));
    liveDB->TakeOver(*acknowledgedDB);
    TransactionVerifier records(TransactionManager::GetFileName(), LatestLiveTransaction());
    co_await records.ReadAllCo();
    if (records.CouldNotRead()) {
        FailStart();
        co_return;
    }
    co_await liveDB->ReapplyTransactionsCo(records.ValidatedTransactions());
    if (before->LatestTransaction() > LatestLiveTransaction()) liveDB = std::move(before);

    wentBack = wentBack || log.NextVersion() > LatestLiveTransaction();
    // New records can't follow a log that ends at another version, so a new log begins.
    const bool fits = FitsTheLog(log) || transactions.SetTransactionsAside();
    if (!fits || !SaveDB(*liveDB)) FailStart();
}

// --- Changes ---

bool TransactionDBManager::CanApply(const TransactionV1& transaction) const {
    return IsReady() && transaction.CheckPreConditions(*liveDB);
}

bool TransactionDBManager::ApplyTransaction(TransactionV1& transaction) {
    if (!IsReady()) return false;
    if (liveDB->IsInTransaction()) {
        engine::LogError("Cannot interrupt current Transaction!");
        return false;
    }
    disk->Poll();
    const uint64_t version = LatestLiveTransaction();
    transaction.SetDBVersion(version);
    if (transaction.DBIncrement() < 1 || !transaction.CheckPreConditions(*liveDB)) return false;
    if (version == 0 && !transaction.BeginsGame()) return false;
    // The disk may refuse a write just once, so there is a second try.
    isDiskFull = !transactions.StoreTransaction(transaction) && !transactions.StoreTransaction(transaction);
    if (isDiskFull) return false;
    try {
        return liveDB->applyTransaction(transaction, false);
    } catch (...) {
        // The next start must not replay what can't be applied.
        if (LatestLiveTransaction() == version) transactions.TakeBack();
        throw;
    }
}

void TransactionDBManager::CheckDiskSpace() {
    const std::string trial = engine::TemporaryName(TransactionManager::GetFileName());
    isDiskFull = IsReady() && !(TheFiles().Write(trial, engine::Bytes(4096)) && TheFiles().Delete(trial));
}

void TransactionDBManager::ReapplyAcknowledged(uint64_t dbId) {
    TransactionReader log(TransactionManager::GetFileName());
    log.SkipTo(LatestAckTransaction());
    while (const auto transaction = log.ReadNext())
        if (transaction->DBVersion() >= dbId || !acknowledgedDB->applyTransaction(*transaction, true)) break;
}

void TransactionDBManager::ApplyAckTransactions(uint64_t transactionId) {
    if (!IsReady()) return;
    ReapplyAcknowledged(transactionId);
    SaveAcknowledged(transactionId);
}

/// Drops from the log only what both databases have saved. Each of them still needs all later records, to
/// reach the newest state after a restart.
void TransactionDBManager::SaveAcknowledged(uint64_t confirmed) {
    const uint64_t done = std::min(confirmed, LatestAckTransaction());
    if (liveDB->LastSavedTransaction() < done) SaveLater(*liveDB);
    SaveLater(*acknowledgedDB, [this, done] {
        const uint64_t saved = std::min(done, liveDB->LastSavedTransaction());
        PruneLater(std::make_shared<TransactionManager::Rewrite>(transactions.BeginRewrite(saved)));
    });
}

TransactionDB TransactionDBManager::CopyOfLive() const { return *liveDB; }

void TransactionDBManager::AcknowledgeWhole(const TransactionDB& copy) {
    if (!IsReady()) return;
    acknowledgedDB->TakeOver(copy);
    SaveAcknowledged(copy.LatestTransaction());
}

/// All rewrites use the same file, so one is finished before the next begins.
void TransactionDBManager::PruneLater(const std::shared_ptr<TransactionManager::Rewrite>& rewrite) {
    disk->GoOn([files = &TheFiles(), rewrite] { return TransactionManager::RunRewrite(*files, *rewrite); },
               [this, rewrite](bool copied) {
                   if (copied && !transactions.AdoptRewrite(*rewrite)) PruneLater(rewrite);
               });
}

bool TransactionDBManager::CanReapplyAcknowledgedDB(uint64_t dbId) {
    if (!IsReady()) return false;
    ReapplyAcknowledged(dbId);
    SaveLater(*acknowledgedDB);
    return LatestAckTransaction() == dbId;
}

bool TransactionDBManager::SetUserData(const std::string& userName, const std::string& password) {
    // Before the databases are loaded, saving them would overwrite the player's game with an empty one.
    if (!IsReady() && state != State::Server_Recovery) return false;
    for (TransactionDB* db : {liveDB.get(), acknowledgedDB.get()}) {
        db->User.UserName = userName;
        db->User.Password = password;
    }
    return SaveDB(*liveDB) && SaveDB(*acknowledgedDB);
}

// --- Saving ---

void TransactionDBManager::RegisterAutoSave() {
    if (std::exchange(autoSaveRegistered, true)) return;
    using engine::Callback;
    savegame::SaveGameManager& scheduler = savegame::SaveGameManager::Instance();
    scheduler.AddAutoSaveCallback(Callback<>::Of<&TransactionDBManager::AutoSave>(this));
    scheduler.AddSuspendCallback(Callback<>::Of<&TransactionDBManager::SaveNow>(this));
}

void TransactionDBManager::AutoSave() {
    disk->Poll();
    const bool hasChanged = LatestLiveTransaction() != liveDB->LastSavedTransaction();
    if (IsReady() && hasChanged && !disk->IsBusy()) SaveLater(*liveDB);
}

bool TransactionDBManager::SaveNow() {
    disk->Finish();
    if (!IsReady()) return false;
    return LatestLiveTransaction() == liveDB->LastSavedTransaction() || SaveDB(*liveDB);
}

void TransactionDBManager::SaveLater(TransactionDB& db, std::function<void()> next) {
    disk->Do(
        [files = &TheFiles(), name = db.Name(), bytes = db.FileBytes()] {
            return TransactionManager::Sync(*files) && TransactionDB::SaveCopies(*files, name, bytes);
        },
        [&db, version = db.LatestTransaction(), next = std::move(next)](bool saved) {
            if (!saved) return engine::LogError("Could not save the database " + db.Name());
            db.MarkSaved(version);
            if (next) next();
        });
}

/// Syncs the log first, so that after a power cut no database on the disk is ahead of the log.
bool TransactionDBManager::SaveDB(TransactionDB& db) {
    disk->Finish();
    return TransactionManager::Sync(TheFiles()) && db.Save();
}

// --- Starting over ---

void TransactionDBManager::BeginServerRecovery() {
    disk->Finish();
    setState(State::Server_Recovery);
    recoveryDB = std::make_unique<TransactionDB>(kAcknowledged);
    recoveryFits = true;
}

bool TransactionDBManager::Overwrite(db::DatabasePart& part, const engine::Json& partition) {
    const bool fits = part.ReadPartition(partition);
    recoveryFits = recoveryFits && fits;
    return fits;
}

bool TransactionDBManager::OverwriteUserData(const engine::Json& partition) {
    return Overwrite(recoveryDB->User, partition);
}
bool TransactionDBManager::OverwriteInventoryData(const engine::Json& partition) {
    return Overwrite(recoveryDB->Inventory, partition);
}
bool TransactionDBManager::OverwriteShipData(const engine::Json& partition) {
    return Overwrite(recoveryDB->ShipData, partition);
}
bool TransactionDBManager::OverwriteTutorialData(const engine::Json& partition) {
    return Overwrite(recoveryDB->TutorialData, partition);
}
bool TransactionDBManager::OverwriteStatisticsData(const engine::Json& partition) {
    return Overwrite(recoveryDB->Statistics, partition);
}
bool TransactionDBManager::OverwriteMessagesData(const engine::Json& partition) {
    return Overwrite(recoveryDB->Messages, partition);
}
void TransactionDBManager::OverwriteMqMessagesdata(db::MQMessages messages) {
    recoveryDB->MQMessages = std::move(messages);
}
void TransactionDBManager::OverwriteDBId(uint64_t id) { recoveryDB->SetLatestTransaction(id); }

bool TransactionDBManager::EndServerRecovery() {
    const auto restored = std::move(recoveryDB);
    return std::exchange(recoveryFits, false) && ReplaceEverything(*restored);
}

bool TransactionDBManager::ResetDBs() {
    TransactionDB next = *liveDB;
    next.ResetDB();
    return ReplaceEverything(next);
}

/// Replaces both databases and the log together. The file kReplacement decides: until it has been renamed
/// into place, nothing has changed; from then on the remaining steps can be done, or repeated, at any time.
bool TransactionDBManager::ReplaceEverything(const TransactionDB& next) {
    disk->Finish();
    // An earlier replacement may be half done. Overwriting its file now would leave a mixture of two games.
    bool isSettled = FinishReplacing(), isDecided = false;
    if (isSettled) {
        isDecided = ReplaceFile(TheFiles(), kReplacement, next.FileBytes()) && TheFiles().Sync(kReplacement);
        isSettled = isDecided ? FinishReplacing() : EraseFile(TheFiles(), kReplacement);
    }
    if (!isDecided) engine::LogError("Could not replace the saved game");
    if (!isSettled) setState(State::Initializing);  // what is changed now would be lost at the next start
    if (!isDecided || !isSettled) return false;
    for (TransactionDB* db : {liveDB.get(), acknowledgedDB.get()}) {
        db->TakeOver(next);
        db->MarkSaved(next.LatestTransaction());
    }
    return true;
}

bool TransactionDBManager::FinishReplacing() {
    if (SizeOf(TheFiles(), kReplacement) == 0u) return true;  // empty: already done before a power cut
    const DigestedFile file = ReadWithDigest(TheFiles(), kReplacement);
    if (file.couldNotRead) return false;
    TransactionDB next(kAcknowledged);
    if (!file.content || !next.deserialize(*file.content)) return SetAside(TheFiles(), kReplacement);
    // The file must be gone for good before new records are written, or the next start would delete them.
    return transactions.DeleteTransactions() && next.Save() &&
           TransactionDB::SaveCopies(TheFiles(), kLive, next.FileBytes()) &&
           EraseFile(TheFiles(), kReplacement);
}

}  // namespace velmora::transaction
