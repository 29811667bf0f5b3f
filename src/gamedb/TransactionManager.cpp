#include "gamedb/TransactionManager.h"

#include <algorithm>
#include <utility>

#include "engine/Log.h"
#include "engine/Platform.h"
#include "engine/SafeFiles.h"

namespace velmora::transaction {

using engine::TheFiles;

namespace {

const std::string kLog = TransactionManager::GetFileName();
const std::string kBackup = TransactionManager::GetBackupFileName();

/// When no more than this would be left of the log, it is rewritten whenever it has records to drop.
constexpr uint64_t kShortLog = 1024 * 1024;

/// The most records that one call reads. Hours of kills are merged into few records, so without this limit a
/// call could take much longer than a frame.
constexpr int kMergedAtOnce = 1400;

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

bool TransactionManager::Sync(engine::Files& files) { return !files.Exists(kLog) || files.Sync(kLog); }

std::unique_ptr<TransactionV1> TransactionManager::LastTransaction() const {
    uint64_t version = 0;
    TransactionReader borders(kLog);
    while (const auto record = borders.NextRecord()) version = record->DBVersion();
    TransactionReader reader(kLog);
    reader.SkipTo(version);
    return reader.ReadNext();
}

TransactionList TransactionManager::GetTransactions(uint64_t minTransaction, int count) const {
    TransactionList list;
    TransactionReader reader(kLog);
    reader.SkipTo(minTransaction);
    for (int read = 0; read < kMergedAtOnce && static_cast<int>(list.size()) <= count; ++read) {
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

/// The old log stays until the new one is synced to the disk; then a single rename replaces it.
bool TransactionManager::RunRewrite(engine::Files& files, Rewrite& rewrite) {
    if (CopyRest(files, rewrite)) return true;
    files.Delete(kBackup);  // it may be half a log, and takes the room that new records need
    return false;
}

bool TransactionManager::CopyRest(engine::Files& files, Rewrite& rewrite) {
    if (!rewrite.hasBegun) {
        TransactionReader reader(kLog);
        reader.SkipTo(rewrite.dbVersion);
        if (reader.HasError()) return false;  // the next start repairs it; until then nothing is dropped
        const uint64_t dropped = reader.Position(), kept = reader.FileSize() - dropped;
        rewrite.isNeeded = dropped > 0 && (kept <= kShortLog || dropped >= kept);
        rewrite.copied = dropped;
        rewrite.hasBegun = true;
        if (rewrite.isNeeded && !files.Write(kBackup, {})) return false;
    }
    if (!rewrite.isNeeded) return true;
    const uint64_t end = files.Size(kLog).value_or(rewrite.copied);
    const auto backup = files.OpenAppend(kBackup);
    constexpr uint64_t kStep = 1024 * 1024;
    while (backup && rewrite.copied < end) {
        const auto bytes = ReadPart(files, kLog, rewrite.copied, std::min(kStep, end - rewrite.copied));
        if (!bytes || bytes->empty() || !backup->Append(*bytes)) return false;
        rewrite.copied += bytes->size();
    }
    return backup && files.Sync(kBackup);
}

bool TransactionManager::AdoptRewrite(Rewrite& rewrite) {
    if (!rewrite.isNeeded) return true;
    // The new log may end with half a record, which would hide all later ones. A later call tries again.
    if (writer && writer->HasTail()) return EraseFile(TheFiles(), kBackup), true;
    if (rewrite.cuts != cuts) {
        // Bytes were cut off the log meanwhile that the new file may still contain.
        EraseFile(TheFiles(), kBackup);
        rewrite = BeginRewrite(rewrite.dbVersion);
        return false;
    }
    const uint64_t size = TheFiles().Size(kLog).value_or(0);
    if (size > rewrite.copied) return false;
    // Another program has deleted or shortened the log, so repeating the rewrite wouldn't help.
    if (size < rewrite.copied) return EraseFile(TheFiles(), kBackup), true;
    writer.reset();
    ++cuts;
    if (TheFiles().Move(kBackup, kLog) && TheFiles().Size(kLog) == 0u) TheFiles().Delete(kLog);
    return true;
}

bool TransactionManager::HasTransactionBackup() const { return TheFiles().Exists(kBackup); }

bool TransactionManager::DeleteTransactions() {
    engine::LogInfo("Resetting Transactions");
    writer.reset();
    ++cuts;
    // The backup is deleted first: the next start would restore the log from it.
    return EraseFile(TheFiles(), kBackup) && EraseFile(TheFiles(), kLog);
}

bool TransactionManager::SetTransactionsAside() {
    writer.reset();
    ++cuts;
    return EraseFile(TheFiles(), kBackup) && SetAside(TheFiles(), kLog);
}

engine::Routine TransactionManager::EnsureValidTransactionFile(TransactionVerifier& verifier, bool& isValid) {
    writer.reset();
    isValid = false;  // until everything is done
    co_await verifier.ReadAllCo();
    if (verifier.CouldNotRead()) co_return;  // nothing is known to be damaged
    if (HasTransactionBackup()) {
        TransactionVerifier backup(kBackup, verifier.KeepsFrom());
        co_await backup.ReadAllCo();
        if (backup.CouldNotRead()) co_return;
        if (backup.HighestTransaction() > verifier.HighestTransaction()) {
            if (!SetAside(TheFiles(), kLog) || !TheFiles().Move(kBackup, kLog)) co_return;
            verifier = std::move(backup);
        }
    }
    isValid = verifier.ValidSize() == verifier.FileSize() || CutTail(verifier);
}

/// Cuts off what follows the last good record, and keeps those bytes in another file.
bool TransactionManager::CutTail(const TransactionVerifier& verifier) {
    const auto tail =
        ReadPart(TheFiles(), kLog, verifier.ValidSize(), verifier.FileSize() - verifier.ValidSize());
    return tail && SetAside(TheFiles(), kLog, *tail) && TheFiles().Truncate(kLog, verifier.ValidSize()) &&
           TheFiles().Sync(kLog);
}

}  // namespace velmora::transaction
