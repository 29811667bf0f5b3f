#pragma once

// Appends transactions to the log. The file stays open, since every destroyed enemy is a record. A record is
// either there as a whole or not at all.

#include <cstdint>
#include <memory>
#include <string>

#include "engine/Files.h"

namespace velmora::transaction {

class TransactionV1;

class TransactionWriter {
public:
    explicit TransactionWriter(const std::string& name);

    bool IsOpen() const { return transactionFile != nullptr; }
    /// False, and the log as it was, when the record can't be written.
    bool WriteTransaction(const TransactionV1& transaction);
    /// Removes the record that was written last.
    bool TakeBack();
    /// The disk refused to cut off a half-written record. The next write tries that again.
    bool HasTail() const { return hasTail; }

private:
    bool CutTail();

    std::unique_ptr<engine::AppendFile> transactionFile;
    engine::Bytes record;
    uint64_t wholeSize = 0;   // the log's size without a half-written record
    uint64_t beforeLast = 0;  // where the last record begins
    bool hasTail = false;     // bytes beyond wholeSize, to be cut off before the next write
};

}  // namespace velmora::transaction
