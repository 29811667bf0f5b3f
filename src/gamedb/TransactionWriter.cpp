/*
 * Builds each record in memory and appends it in one call. Two offsets, the end of the good
 * records and the start of the last one, allow a failed or unwanted record to be cut off again.
 */
#include "gamedb/TransactionWriter.h"

#include <cstring>

#include "engine/Digests.h"
#include "engine/Log.h"
#include "engine/Platform.h"
#include "gamedb/TransactionV1Manager.h"

namespace velmora::transaction {

TransactionWriter::TransactionWriter(const std::string& name)
    : transactionFile(engine::TheFiles().OpenAppend(name)) {
    // With both offsets equal, TakeBack removes nothing before the first write.
    if (transactionFile) wholeSize = beforeLast = transactionFile->Size();
}

bool TransactionWriter::WriteTransaction(const TransactionV1& transaction) {
    constexpr size_t head = 1 + 4;
    // Fills all five bytes with 1. The first stays as the record's mark; the length replaces the
    // other four once the body's size is known.
    record.assign(head, 1);
    if (!transactionFile || !TransactionV1Manager::Instance().Serialize(record, transaction)) return false;
    const auto length = static_cast<int32_t>(record.size() - head);
    std::memcpy(record.data() + 1, &length, sizeof length);
    const auto digest = engine::Md5(engine::ByteView(record).subspan(head));
    record.insert(record.end(), digest.begin(), digest.end());

    if (hasTail && !CutTail()) return false;
    if (!transactionFile->Append(record)) {
        engine::LogError("Could not write to the transaction log");
        CutTail();
        return false;
    }
    beforeLast = wholeSize;
    wholeSize += record.size();
    return true;
}

bool TransactionWriter::TakeBack() {
    // Only one record can be taken back; a second call finds both offsets equal. The file must be
    // open.
    wholeSize = beforeLast;
    return CutTail();
}

/// Cuts off what a failed write left behind the last good record: it would hide all later records.
bool TransactionWriter::CutTail() {
    hasTail = !transactionFile->Truncate(wholeSize);
    return !hasTail;
}

}  // namespace velmora::transaction
