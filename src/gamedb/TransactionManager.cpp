#include "gamedb/TransactionManager.h"

#include <utility>

#include "engine/Log.h"
#include "engine/Platform.h"
#include "gamedb/SafeFiles.h"
#include "gamedb/TransactionV1Manager.h"

namespace velmora::transaction {

using engine::TheFiles;

namespace {

const std::string kLog = TransactionManager::GetFileName();
const std::string kBackup = TransactionManager::GetBackupFileName();

/// Below this size a log is rewritten without a second thought.
constexpr uint64_t kShortLog = 1024 * 1024;

}  // namespace

bool TransactionManager::StoreTransaction(const TransactionV1& transaction) {
    if (!writer) writer.emplace(kLog);
    return writer->WriteTransaction(transaction);
}

bool TransactionManager::TakeBack() { return writer && writer->TakeBack(); }

bool TransactionManager::Sync() const { return Sync(TheFiles()); }
bool TransactionManager::Sync(engine::Files& files) { return !files.Exists(kLog) || files.Sync(kLog); }

TransactionList TransactionManager::GetTransactions(uint64_t minTransaction, int count) const {
    TransactionList list;
    TransactionReader reader(kLog);
    reader.SkipTo(minTransaction);
    while (static_cast<int>(list.size()) <= count) {
        auto next = reader.ReadNext();
        if (!next) break;
        if (!list.empty() && list.back()->CanBeMerged(*next))
            list.back()->Merge(*next);
        else
            list.push_back(std::move(next));
    }
    return list;
}

bool TransactionManager::DeleteTransaction(uint64_t dbVersion) {
    TransactionReader reader(kLog);
    reader.SkipTo(dbVersion);
    const uint64_t dropped = reader.Position(), kept = reader.FileSize() - dropped;
    if (reader.HasError()) return false;  // the next start repairs it; until then nothing may go
    if (kept == 0) return DeleteTransactions();
    if (dropped == 0 || (kept > kShortLog && dropped < kept)) return true;

    // The old log stays until the new one is safe on the disk; then they change places in one step.
    const auto rest = TheFiles().ReadPart(kLog, dropped, kept);
    if (!rest || rest->size() != kept || !TheFiles().Write(kBackup, *rest) || !TheFiles().Sync(kBackup))
        return false;
    writer.reset();
    return TheFiles().Move(kBackup, kLog) && TheFiles().Sync(kLog);
}

bool TransactionManager::DeleteTransactions() {
    engine::LogInfo("Resetting Transactions");
    writer.reset();
    // A backup that outlived its log would come back to life at the next start, so it goes first.
    return EraseFile(TheFiles(), kBackup) && EraseFile(TheFiles(), kLog);
}

bool TransactionManager::SetTransactionsAside() {
    writer.reset();
    return EraseFile(TheFiles(), kBackup) && SetAside(TheFiles(), kLog);
}

engine::Routine TransactionManager::EnsureValidTransactionFile(TransactionVerifier& verifier,
                                                               bool& repaired) {
    writer.reset();
    co_await verifier.ReadAllCo();

    if (TheFiles().Exists(kBackup)) {
        // Older versions copied the backup over the log; cut short, that left the rest of the log only here.
        TransactionVerifier backup(kBackup);
        co_await backup.ReadAllCo();
        if (verifier.NextVersion() < backup.NextVersion()) {
            repaired = SetAside(TheFiles(), kLog) && TheFiles().Move(kBackup, kLog) && TheFiles().Sync(kLog);
            if (!repaired) co_return;
            verifier = std::move(backup);
        }
    }

    repaired = true;
    if (verifier.ValidSize() == verifier.FileSize()) co_return;
    const auto tail =
        TheFiles().ReadPart(kLog, verifier.ValidSize(), verifier.FileSize() - verifier.ValidSize());
    repaired = tail && SetAside(TheFiles(), kLog, *tail) && TheFiles().Truncate(kLog, verifier.ValidSize()) &&
               TheFiles().Sync(kLog);
}

std::optional<TransactionV1Type> TransactionManager::FindUnbuiltType() const {
    if (TransactionV1Manager::Instance().IsComplete()) return std::nullopt;
    TransactionReader reader(kLog);
    while (const auto record = reader.NextRecord()) {
        const auto id = static_cast<int32_t>(record->Type());
        const bool isKnown = id > 0 && id <= kTransactionTypes;
        if (isKnown && !TransactionV1Manager::Instance().Knows(record->Type()) && record->IsWhole())
            return record->Type();
    }
    return std::nullopt;
}

}  // namespace velmora::transaction
