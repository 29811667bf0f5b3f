#pragma once

// Reads a transaction log and accepts its records for as long as they are whole and each begins at the
// database version where the one before it ended.

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/Routine.h"
#include "gamedb/TransactionReader.h"
#include "gamedb/TransactionV1.h"

namespace velmora::transaction {

using TransactionList = std::vector<std::unique_ptr<TransactionV1>>;

class TransactionVerifier {
public:
    /// Records below the version keepFrom are verified, too, but not kept in memory.
    explicit TransactionVerifier(std::string name, uint64_t keepFrom = 0)
        : reader(std::move(name)), keepFrom(keepFrom) {}

    /// Accepts one more record; false when there is none.
    bool Next();
    /// Accepts all it can, some milliseconds in each frame.
    engine::Routine ReadAllCo();

    /// The accepted records that were to be kept.
    const TransactionList& ValidatedTransactions() const { return validatedTransactions; }
    /// How many were accepted, kept or not.
    size_t TransactionCount() const { return count; }
    /// The last one that was kept; none without any.
    const TransactionV1* LastTransaction() const {
        return validatedTransactions.empty() ? nullptr : validatedTransactions.back().get();
    }
    /// The version of the last one that was accepted; 0 without one.
    uint64_t HighestTransaction() const { return highestTransaction; }
    uint64_t KeepsFrom() const { return keepFrom; }
    bool HasError() const { return reader.HasError() || hasSequenceError; }
    bool CouldNotRead() const { return reader.CouldNotRead(); }
    /// The database version that the next record has to carry; 0 when there was none.
    uint64_t NextVersion() const { return nextVersion; }
    /// Where in the file the accepted records end.
    uint64_t ValidSize() const { return validSize; }
    uint64_t FileSize() const { return reader.FileSize(); }

private:
    TransactionReader reader;
    uint64_t keepFrom;
    TransactionList validatedTransactions;
    bool hasSequenceError = false;
    size_t count = 0;
    uint64_t highestTransaction = 0, nextVersion = 0;
    uint64_t validSize = 0;
};

}  // namespace velmora::transaction
