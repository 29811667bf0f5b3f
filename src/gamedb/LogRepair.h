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

class LogRepair {
public:
    /// The first file is the log. The known versions, in ascending order, are those of the saved databases,
    /// which contain everything before them. So where a record is in none of the files, the log may begin
    /// anew at one of these versions.
    LogRepair(const std::vector<std::string>& files, std::vector<uint64_t> knownVersions);

    engine::Routine FindRecordsCo();
    /// A file can't be read now, but may be intact. So the log must not be changed.
    bool CouldNotRead() const;
    /// The log itself, up to its first damaged record, is all that was found: there is nothing to write.
    bool IsOnlyTheLog() const;
    /// There are later records that can't be used, since others before them are missing.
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
