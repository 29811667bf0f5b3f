#pragma once

// Reads the transaction log from front to back. A record consists of a byte of value 1, the length of its
// body (32 bits), the body (the kind's number and the transaction), and the body's MD5 digest. Reading ends
// at the first record that isn't whole.

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "engine/Files.h"

namespace velmora::transaction {

class TransactionV1;

/// A record as it lies in the log. The bytes stay valid until the reader moves on.
struct LogRecord {
    engine::ByteView bytes;  // the whole record
    engine::ByteView body;

    bool IsWhole() const;  // looks at the digest
    uint64_t DBVersion() const;
};

class TransactionReader {
public:
    explicit TransactionReader(std::string name);

    /// The next transaction; none at the log's end, and at a record that is damaged or of an unknown kind.
    std::unique_ptr<TransactionV1> ReadNext();
    /// The next record, without checking its digest or reading the transaction.
    std::optional<LogRecord> NextRecord();
    /// Skips all records of older versions.
    void SkipTo(uint64_t dbVersion);

    bool HasError() const { return hasError; }
    bool EndReached() const { return endReached; }
    /// At least one read has failed, although the bytes exist. They may be intact.
    bool CouldNotRead() const { return couldNotRead; }
    /// Where in the file the next record begins.
    uint64_t Position() const { return chunkStart + at; }
    uint64_t FileSize() const { return fileSize; }

private:
    std::optional<LogRecord> PeekRecord();
    bool Fetch(size_t count);

    std::string name;
    uint64_t fileSize = 0;
    engine::Bytes chunk;
    uint64_t chunkStart = 0;
    size_t at = 0;
    bool hasError = false;
    bool endReached = false;
    bool couldNotRead = false;
};

}  // namespace velmora::transaction
