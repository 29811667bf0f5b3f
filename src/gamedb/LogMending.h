#pragma once

// Puts the log together again from all files that hold records: the log itself, its second copy, and a
// rewrite that was cut short. A record that is damaged in one of them is taken from another.

#include <cstdint>
#include <string>
#include <vector>

#include "engine/Files.h"
#include "engine/Routine.h"
#include "gamedb/TransactionVerifier.h"

namespace velmora::transaction {

class LogMending {
public:
    /// The first of the files is the log. For each of the known versions, in their order, a database holds
    /// everything before it; a gap that ends there costs nothing, so where a record is in none of the files,
    /// the log may begin anew there.
    LogMending(const std::vector<std::string>& files, std::vector<uint64_t> knownVersions);

    engine::Routine FindRecordsCo();
    /// A file refuses to be read. It may be good, so nothing must be decided now.
    bool CouldNotRead() const;
    /// The log's own beginning is all there is.
    bool IsOnlyTheLog() const;
    /// There are later records that nothing leads to.
    bool LosesRecords() const { return losesRecords; }

    bool WriteTo(engine::Files& target, const std::string& name) const;

private:
    struct Piece {
        size_t file;
        uint64_t begin, end;
    };

    TransactionVerifier* FindBeginning();
    TransactionVerifier* FindRecord(uint64_t version);
    TransactionVerifier* FindKnownVersion(uint64_t after);

    std::vector<std::string> names;
    std::vector<TransactionVerifier> files;
    std::vector<Piece> pieces;
    std::vector<uint64_t> knownVersions;
    bool losesRecords = false, couldNotBegin = false;
};

/// Appends a part of one file to another, a piece at a time.
bool AppendPart(engine::Files& files, const std::string& from, uint64_t begin, uint64_t end,
                engine::AppendFile& to);

}  // namespace velmora::transaction
