#pragma once

// Appends transactions to the log. The file stays open, since every kill is a record. A record is either
// there as a whole or not at all.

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
    /// Takes the record that was written last off the log again.
    bool TakeBack();
    /// Tries whether some kilobytes more can be written.
    bool HasRoom();
    /// The disk refused to cut off a half-written record. The next write tries that again.
    bool HasTail() const { return hasTail; }

private:
    bool CutTail();

    std::unique_ptr<engine::AppendFile> transactionFile;
    engine::Bytes record;
    uint64_t wholeSize = 0;   // up to where the log is good
    uint64_t beforeLast = 0;  // where the last record begins
    bool hasTail = false;     // bytes behind it that must go first
};

}  // namespace velmora::transaction
