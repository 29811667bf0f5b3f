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
    explicit TransactionVerifier(std::string name) : reader(std::move(name)) {}

    /// Accepts one more record; false when there is none.
    bool Next();
    /// Accepts all it can, some milliseconds in each frame.
    engine::Routine ReadAllCo();

    const TransactionList& ValidatedTransactions() const { return validatedTransactions; }
    size_t TransactionCount() const { return validatedTransactions.size(); }
    /// None when no record was accepted.
    const TransactionV1* LastTransaction() const {
        return validatedTransactions.empty() ? nullptr : validatedTransactions.back().get();
    }
    /// Its database version; 0 without one.
    uint64_t HighestTransaction() const { return LastTransaction() ? LastTransaction()->DBVersion() : 0; }
    bool HasError() const { return reader.HasError() || hasSequenceError; }
    bool CouldNotRead() const { return reader.CouldNotRead(); }
    /// The database version that the next record has to carry; 0 when there was none.
    uint64_t NextVersion() const { return nextVersion; }
    /// How much of the file the accepted records take up.
    uint64_t ValidSize() const { return validSize; }
    uint64_t FileSize() const { return reader.FileSize(); }

private:
    TransactionReader reader;
    TransactionList validatedTransactions;
    bool hasSequenceError = false;
    uint64_t nextVersion = 0;
    uint64_t validSize = 0;
};

}  // namespace velmora::transaction
