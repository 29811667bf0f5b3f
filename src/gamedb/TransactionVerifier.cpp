/*
 * Follows the chain of versions through a log and stops for good at the first break.
 */
#include "gamedb/TransactionVerifier.h"

#include <utility>

#include "gamedb/FrameBudget.h"

namespace velmora::transaction {

bool TransactionVerifier::Next() {
    if (HasError()) return false;
    auto transaction = reader.ReadNext();
    if (!transaction) return false;
    const uint64_t version = transaction->DBVersion();
    // The first record may carry any version, since older ones may have been dropped. After
    // version 7 with an increment of 3, the next must carry 10.
    const bool continues = count == 0 || version == nextVersion;
    if (!continues || transaction->DBIncrement() < 1) {
        hasSequenceError = true;
        return false;
    }
    ++count;
    highestTransaction = version;
    nextVersion = version + transaction->DBIncrement();
    // Set only on acceptance: the reader has already moved past a record that breaks the sequence.
    validSize = reader.Position();
    if (version >= keepFrom) validatedTransactions.push_back(std::move(transaction));
    return true;
}

engine::Routine TransactionVerifier::ReadAllCo() {
    FrameBudget budget;
    while (Next()) {
        if (!budget.IsSpent()) continue;
        co_await engine::EndOfFrame{};
        budget = FrameBudget();
    }
}

}  // namespace velmora::transaction
