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
    if (!writer || !writer->IsOpen()) writer.emplace(kLog);
    const bool hadTail = writer->HasTail();
    const bool stored = writer->WriteTransaction(transaction);
    if (hadTail || !stored) ++cuts;
    return stored;
}

bool TransactionManager::TakeBack() {
    ++cuts;
    return writer && writer->TakeBack();
}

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
    Rewrite rewrite = BeginRewrite(dbVersion);
    return RunRewrite(TheFiles(), rewrite) && AdoptRewrite(rewrite);
}

/// The old log stays until the new one is safe on the disk; then they change places in one step.
bool TransactionManager::RunRewrite(engine::Files& files, Rewrite& rewrite) {
    if (CopyRest(files, rewrite)) return true;
    files.Delete(kBackup);  // it may be half a log, and takes the room that new records need
    return false;
}

bool TransactionManager::CopyRest(engine::Files& files, Rewrite& rewrite) {
    if (!rewrite.hasBegun) {
        TransactionReader reader(kLog);
        reader.SkipTo(rewrite.dbVersion);
        if (reader.HasError()) return false;  // the next start repairs it; until then nothing may go
        const uint64_t dropped = reader.Position(), kept = reader.FileSize() - dropped;
        rewrite.isNeeded = dropped > 0 && (kept <= kShortLog || dropped >= kept);
        rewrite.copied = dropped;
        rewrite.hasBegun = true;
        if (rewrite.isNeeded && !files.Write(kBackup, {})) return false;
    }
    if (!rewrite.isNeeded) return true;
    const auto rest = files.ReadPart(kLog, rewrite.copied, UINT64_MAX);
    const auto backup = files.OpenAppend(kBackup);
    if (!rest || !backup || !backup->Append(*rest)) return false;
    rewrite.copied += rest->size();
    return files.Sync(kBackup);
}

bool TransactionManager::AdoptRewrite(Rewrite& rewrite) {
    if (!rewrite.isNeeded) return true;
    // A copy of half a record would hide what comes after it. A later call can drop the old ones.
    if (writer && writer->HasTail()) return EraseFile(TheFiles(), kBackup), true;
    if (rewrite.cuts != cuts) {
        // Something was taken off the log meanwhile that the copy may still hold.
        EraseFile(TheFiles(), kBackup);
        rewrite = BeginRewrite(rewrite.dbVersion);
        return false;
    }
    if (TheFiles().Size(kLog) != rewrite.copied) return false;
    writer.reset();
    if (TheFiles().Move(kBackup, kLog) && TheFiles().Size(kLog) == 0u) TheFiles().Delete(kLog);
    ++cuts;
    return true;
}

bool TransactionManager::HasTransactionBackup() const { return TheFiles().Exists(kBackup); }

bool TransactionManager::DeleteTransactions() {
    engine::LogInfo("Resetting Transactions");
    writer.reset();
    ++cuts;
    // A backup that outlived its log would come back to life at the next start, so it goes first.
    return EraseFile(TheFiles(), kBackup) && EraseFile(TheFiles(), kLog);
}

bool TransactionManager::SetTransactionsAside() {
    writer.reset();
    ++cuts;
    return EraseFile(TheFiles(), kBackup) && SetAside(TheFiles(), kLog);
}

engine::Routine TransactionManager::EnsureValidTransactionFile(TransactionVerifier& verifier,
                                                               bool& repaired) {
    writer.reset();
    co_await verifier.ReadAllCo();
    repaired = !verifier.CouldNotRead();
    if (!repaired) co_return;  // nothing is known to be damaged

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
