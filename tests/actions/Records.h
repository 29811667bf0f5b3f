#pragma once

// One filled record of each transaction type, written by hand both as JSON and as bytes. Stored logs and the
// backend hold such records, so neither form may ever change.

#include <ostream>
#include <string>
#include <vector>

#include "engine/Files.h"
#include "gamedb/TransactionV1Type.h"

namespace velmora::transaction {

struct Record {
    TransactionV1Type type;
    std::string json;    // the keys after the common ones
    engine::Bytes body;  // the fields after the common ones

    /// The whole record, as the log holds it after that many transactions.
    engine::Bytes Stored(uint64_t version = 7) const;
};

const std::vector<Record>& Records();

inline void PrintTo(const Record& record, std::ostream* out) { *out << record.json; }

}  // namespace velmora::transaction
