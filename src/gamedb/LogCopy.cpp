/*
 * Keeps the copy in step with the log through one number, `copied`, which is a position in the log
 * and not in the copy. While it is unknown, Follow first compares the two files; if they match, it
 * appends what is new, otherwise it writes the whole copy again. Failed or doubtful steps clear
 * the number, which makes the next Follow compare again. Pruning the copy and pruning the log are
 * separate steps, and OnLogPruned shifts the number for the latter.
 */
#include "gamedb/LogCopy.h"

#include <algorithm>

#include "engine/SafeFiles.h"
#include "gamedb/LogRepair.h"
#include "gamedb/TransactionManager.h"
#include "gamedb/TransactionReader.h"

namespace velmora::transaction {

using engine::Files;

namespace {
const std::string kCopy = LogCopy::GetFileName();
}

bool LogCopy::Follow(Files& files, uint64_t dbVersion) {
    if (!copied) CompareWithLog(files);
    // This must come before Rewrite, which would replace the copy and with it the newer records.
    if (!copied && IsAhead(dbVersion)) SetAside(files);  // the log was replaced by an older one
    TransactionReader log(TransactionManager::GetFileName());
    log.GoTo(copied.value_or(0));
    log.SkipTo(dbVersion);
    // With `copied` unset this is never equal, so an unknown state always goes on to Rewrite.
    if (copied == log.Position()) return true;
    return copied ? Append(files, log.Position()) : Rewrite(files, log.Position());
}

/// Sets `copied` if the copy equals the log's beginning and ends with a whole record. Otherwise, for instance
/// after a crash, the copy is written anew.
void LogCopy::CompareWithLog(Files& files) {
    constexpr uint64_t kStep = 1024 * 1024;
    const uint64_t size = files.Size(kCopy).value_or(0);
    for (uint64_t at = 0; at < size; at += kStep) {
        const uint64_t count = std::min(kStep, size - at);
        const auto ours = files.ReadPart(kCopy, at, count);
        // A copy that is longer than the log ends here too, as the log can't supply the same
        // bytes.
        if (!ours || ours != files.ReadPart(TransactionManager::GetFileName(), at, count)) return;
    }
    TransactionReader log(TransactionManager::GetFileName());
    // Equal bytes may still stop inside a record. If the log's records end at 100 and 250, a copy
    // of 180 bytes leaves the position at 250, and `copied` stays unset.
    while (log.Position() < size && log.NextRecord()) {
    }
    if (log.Position() == size) copied = size;
}

std::optional<bool> LogCopy::Holds(uint64_t dbVersion) {
    TransactionReader copy(kCopy);
    copy.SkipTo(dbVersion);
    const auto next = copy.NextRecord();
    const bool isThere = (next && next->IsWhole()) ||  // a damaged one may claim any version
                         copy.FindBehindDamage(copy.Position(), dbVersion, UINT64_MAX);
    // Asked last, because the reads above are what may fail.
    return copy.CouldNotRead() ? std::nullopt : std::optional(isThere);
}

bool LogCopy::IsAhead(uint64_t dbVersion) {
    TransactionReader log(TransactionManager::GetFileName());
    uint64_t newest = 0;
    while (const auto record = log.NextRecord()) newest = record->DBVersion();
    // If the log ends with version 41 and the database is at 40, this looks for 42 or later; with
    // the database at 50, for 50 or later. An unreadable copy counts as ahead, so it is set aside
    // and not overwritten.
    return Holds(std::max(newest + 1, dbVersion)).value_or(true);
}

bool LogCopy::Rewrite(Files& files, uint64_t end) {
    const std::string next = engine::TemporaryName(kCopy);
    if (files.Write(next, {})) {
        const auto file = files.OpenAppend(next);
        // The new file is synced before it takes the copy's name, so a crash leaves either the old
        // copy or a complete new one.
        if (file && AppendPart(files, TransactionManager::GetFileName(), 0, end, *file) && file->Sync() &&
            files.Move(next, kCopy)) {
            copied = end;
            return true;
        }
    }
    files.Delete(next);
    return false;
}

/// Without an fsync: records that a power cut takes from the copy's end are still in the log.
bool LogCopy::Append(Files& files, uint64_t end) {
    const auto file = files.OpenAppend(kCopy);
    if (!file) return false;
    const uint64_t size = file->Size();
    if (AppendPart(files, TransactionManager::GetFileName(), *copied, end, *file)) {
        copied = end;
        return true;
    }
    // A partly written piece is cut off again. If that fails, the copy's end is unknown, so the
    // next Follow has to compare.
    if (!file->Truncate(size)) copied.reset();
    return false;
}

bool LogCopy::Prune(Files& files, uint64_t dbVersion) {
    TransactionReader reader(kCopy);
    reader.SkipTo(dbVersion);
    // Checked before the errors below, since a file that merely can't be read now must not be
    // erased.
    if (reader.CouldNotRead()) return false;
    if (reader.HasError() || reader.Position() == reader.FileSize()) return Erase(files);
    if (reader.Position() == 0) return true;
    const auto rest = files.ReadPart(kCopy, reader.Position(), reader.FileSize() - reader.Position());
    return rest && ReplaceFile(files, kCopy, *rest);
}

void LogCopy::OnLogPruned(uint64_t lost) {
    // With 500 bytes copied and 200 lost, 300 remain; with only 100 copied, the position is gone
    // and becomes unknown.
    if (copied) copied = *copied >= lost ? std::optional(*copied - lost) : std::nullopt;
}

bool LogCopy::Erase(Files& files) {
    // Cleared first, so that a failed deletion also leads to a new comparison.
    copied.reset();
    return EraseFile(files, kCopy);
}

bool LogCopy::SetAside(Files& files) {
    copied.reset();
    return engine::SetAside(files, kCopy);
}

}  // namespace velmora::transaction
