#include "gamedb/TransactionVerifier.h"

#include <utility>

#include "gamedb/FrameBudget.h"

namespace velmora::transaction {

bool TransactionVerifier::Next() {
    if (HasError()) return false;
    auto transaction = reader.ReadNext();
    if (!transaction) return false;
    const bool continues = validatedTransactions.empty() || transaction->DBVersion() == nextVersion;
    if (!continues || transaction->DBIncrement() < 1) {
        hasSequenceError = true;
        return false;
    }
    nextVersion = transaction->DBVersion() + transaction->DBIncrement();
    validSize = reader.Position();
    validatedTransactions.push_back(std::move(transaction));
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
