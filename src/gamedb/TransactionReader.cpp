/*
 * Walks a log in chunks, so that it needn't be in memory as a whole. PeekRecord finds the bounds
 * of the record at the current position, and NextRecord, SkipTo and ReadNext move past it; only
 * ReadNext checks the digest and builds the transaction. An error or the log's end is remembered
 * and stops all of them from then on.
 */
#include "gamedb/TransactionReader.h"

#include <algorithm>
#include <utility>

#include "core/DataStream.h"
#include "engine/Digests.h"
#include "engine/Platform.h"
#include "engine/SafeFiles.h"
#include "gamedb/TransactionV1.h"
#include "gamedb/TransactionV1Manager.h"

namespace velmora::transaction {

namespace {

constexpr size_t kHead = 1 + 4, kDigest = 16, kChunk = 256 * 1024;
// DBVersion reads the eight bytes behind the first four, so a shorter body has to be refused
// first. Negative lengths fail the same test.
constexpr int32_t kSmallestBody = 4 + 8;  // the kind's number and the database version

}  // namespace

bool LogRecord::IsWhole() const {
    const engine::Digest<kDigest> digest = engine::Md5(body);
    return std::equal(digest.begin(), digest.end(), bytes.end() - kDigest);
}

uint64_t LogRecord::DBVersion() const { return DataStream(body.subspan(4)).ReadULong(); }

TransactionReader::TransactionReader(std::string logName) : name(std::move(logName)) {
    const auto size = engine::SizeOf(engine::TheFiles(), name);
    // A log whose size can't be had looks empty: reading ends without an error, and only
    // CouldNotRead shows the difference.
    fileSize = size.value_or(0);
    couldNotRead = !size;
}

/// Makes sure that the buffer holds that many bytes from the current position on.
bool TransactionReader::Fetch(size_t count) {
    if (chunk.size() - at >= count) return true;
    // Checked before reading, so that a damaged length can't ask for more bytes than the file has.
    if (Position() + count > fileSize) return false;
    const uint64_t most = std::min<uint64_t>(std::max(count, kChunk), fileSize - Position());
    auto next = engine::ReadPart(engine::TheFiles(), name, Position(), most);
    if (!next) couldNotRead = true;
    if (!next || next->size() < count) return false;  // the file may have been shortened
    chunkStart += at;
    at = 0;
    // Ends all views of the old chunk. PeekRecord therefore takes its views after the last Fetch.
    chunk = std::move(*next);
    return true;
}

std::optional<LogRecord> TransactionReader::PeekRecord() {
    if (hasError || endReached) return std::nullopt;
    if (Position() >= fileSize) {
        endReached = true;
        return std::nullopt;
    }
    hasError = true;  // until the whole record has been found
    if (!Fetch(kHead) || chunk[at] != 1) return std::nullopt;
    const int32_t length = DataStream(engine::ByteView(chunk).subspan(at + 1)).ReadInt();
    if (length < kSmallestBody || !Fetch(kHead + length + kDigest)) return std::nullopt;
    hasError = false;
    // A body of 20 bytes makes a record of 5 + 20 + 16 = 41 bytes.
    const engine::ByteView bytes = engine::ByteView(chunk).subspan(at, kHead + length + kDigest);
    return LogRecord{bytes, bytes.subspan(kHead, length)};
}

std::optional<LogRecord> TransactionReader::NextRecord() {
    const auto record = PeekRecord();
    if (record) at += record->bytes.size();
    return record;
}

void TransactionReader::SkipTo(uint64_t dbVersion) {
    // Stops at the first record that isn't older: with the versions 5, 6 and 9, SkipTo(7) leaves
    // the reader at 9.
    for (auto record = PeekRecord(); record && record->DBVersion() < dbVersion; record = PeekRecord())
        at += record->bytes.size();
}

std::unique_ptr<TransactionV1> TransactionReader::ReadNext() {
    const auto record = PeekRecord();
    if (!record) return nullptr;
    std::unique_ptr<TransactionV1> transaction;
    if (record->IsWhole()) transaction = TransactionV1Manager::Instance().Deserialize(record->body);
    // The position stays in front of a record that fails, so it still tells where the good ones
    // end.
    if (transaction)
        at += record->bytes.size();
    else
        hasError = true;
    return transaction;
}

}  // namespace velmora::transaction
