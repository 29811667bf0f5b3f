/*
 * Builds one unbroken chain of records out of several files that each may be damaged.
 * FindRecordsCo has to finish first: it follows a file as far as it is valid, then looks for one
 * that continues at the next version, and notes each stretch as a piece. The questions about the
 * result rest on these pieces and on what the verifiers met, and WriteTo joins the pieces in
 * order.
 */
#include "gamedb/LogRepair.h"

#include <algorithm>
#include <utility>

#include "engine/SafeFiles.h"

namespace velmora::transaction {

LogRepair::LogRepair(const std::vector<std::string>& names, std::vector<uint64_t> knownVersions)
    : names(names), knownVersions(std::move(knownVersions)) {
    // Verifiers and names share their indexes, which pieces rely on. The list must not grow later,
    // since FindRecordsCo keeps pointers into it.
    for (const std::string& name : names) files.emplace_back(name, UINT64_MAX);
}

// If the log is valid up to version 9 and the copy holds 10 to 14, the log gives the first piece,
// the copy the second, and `next` ends at 15.
engine::Routine LogRepair::FindRecordsCo() {
    uint64_t next = 0;
    TransactionVerifier* file = FindBeginning();
    for (;;) {
        if (!file) {
            file = FindKnownVersion(next);
            // The database of that version contains all earlier records, so the pieces before the
            // gap can go. They are dropped only once a new start is found.
            if (file) pieces.clear();
        }
        if (!file) break;
        co_await file->ReadAllCo();
        pieces.push_back({static_cast<size_t>(file - files.data()), file->ValidFrom(), file->ValidSize()});
        next = file->NextVersion();
        file = FindRecord(next);
    }
    losesRecords = std::ranges::any_of(files, [&](auto& other) { return other.HoldsLater(next); });
}

/// The log, if its first record can be read; else the file with the oldest first record.
TransactionVerifier* LogRepair::FindBeginning() {
    TransactionVerifier* furthest = nullptr;
    uint64_t version = UINT64_MAX;
    for (size_t i = 0; i < files.size(); ++i) {
        TransactionReader reader(names[i]);
        const auto first = reader.ReadNext();
        // Remembered here because this reader is gone after the loop turn.
        couldNotBegin = couldNotBegin || reader.CouldNotRead();
        if (!first || first->DBVersion() >= version) continue;
        version = first->DBVersion();
        furthest = &files[i];
        // A readable log wins even if another file begins with older records.
        if (i == 0) break;
    }
    return furthest;
}

TransactionVerifier* LogRepair::FindRecord(uint64_t version) {
    // The search stops at the first match, so files named earlier are preferred.
    const auto found = std::ranges::find_if(files, [&](auto& file) { return file.GoOnAt(version); });
    return found == files.end() ? nullptr : &*found;
}

TransactionVerifier* LogRepair::FindKnownVersion(uint64_t after) {
    // Ascending order makes the first hit the nearest restart. With `after` at 10 and known
    // versions 8 and 20, only 20 is tried.
    for (const uint64_t version : knownVersions)
        if (TransactionVerifier* file = version > after ? FindRecord(version) : nullptr) return file;
    return nullptr;
}

bool LogRepair::CouldNotRead() const {
    return couldNotBegin || std::ranges::any_of(files, [](const auto& file) { return file.CouldNotRead(); });
}

bool LogRepair::IsOnlyTheLog() const {
    return pieces.empty() || (pieces.size() == 1 && pieces[0].file == 0 && pieces[0].begin == 0);
}

bool LogRepair::WriteTo(engine::Files& target, const std::string& name) const {
    // Starts from an empty file, as the pieces are appended.
    if (!target.Write(name, {})) return false;
    const auto file = target.OpenAppend(name);
    const bool isWritten = file && std::ranges::all_of(pieces, [&](const Piece& piece) {
                               return AppendPart(target, names[piece.file], piece.begin, piece.end, *file);
                           });
    return isWritten && file->Sync();
}

bool AppendPart(engine::Files& files, const std::string& from, uint64_t begin, uint64_t end,
                engine::AppendFile& to) {
    constexpr uint64_t kStep = 1024 * 1024;
    for (; begin < end; begin += kStep) {
        const uint64_t count = std::min(kStep, end - begin);
        const auto bytes = engine::ReadPart(files, from, begin, count);
        // A short read counts as failure. Steps already appended stay in the target, so callers
        // have to truncate or discard it.
        if (!bytes || bytes->size() != count || !to.Append(*bytes)) return false;
    }
    return true;
}

}  // namespace velmora::transaction
