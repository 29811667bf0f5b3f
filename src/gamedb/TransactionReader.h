#pragma once

// Reads the transaction log from front to back. A record is a 1, the length of its body, the body (the kind's
// number and the transaction), and the MD5 of the body. The first record that isn't whole ends the reading.

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "engine/Files.h"
#include "gamedb/TransactionV1Type.h"

namespace velmora::transaction {

class TransactionV1;

/// A record as it lies in the log. The bytes stay valid until the reader moves on.
struct LogRecord {
    engine::ByteView bytes;  // all of it
    engine::ByteView body;

    bool IsWhole() const;  // looks at the digest
    TransactionV1Type Type() const;
    uint64_t DBVersion() const;
};

class TransactionReader {
public:
    explicit TransactionReader(std::string name);

    /// The next transaction; none at the end, and at a record that is damaged or that nobody can read.
    std::unique_ptr<TransactionV1> ReadNext();
    /// Steps over a record, looking at its borders only.
    std::optional<LogRecord> NextRecord();
    /// Steps over the records of older versions.
    void SkipTo(uint64_t dbVersion);
    /// Goes on at a place where a record begins.
    void GoTo(uint64_t position);
    /// Looks from that place on for a whole record of one of these versions, whatever lies before it, and
    /// goes on there. False when there is none; then it stands at that place.
    bool FindBehindDamage(uint64_t from, uint64_t firstVersion, uint64_t lastVersion);

    bool HasError() const { return hasError; }
    bool EndReached() const { return endReached; }
    /// The disk refused at some time to give bytes that are there. They may be good.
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
