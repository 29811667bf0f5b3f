#pragma once

// A transaction for tests that books credits. Each one also mixes its version into the dark matter, so that a
// database tells exactly which transactions made it.

#include <cmath>

#include "engine/Random.h"
#include "gamedb/TransactionDB.h"
#include "gamedb/TransactionFields.h"
#include "support/TestPlatform.h"

namespace velmora::transaction {

class EarnTransaction : public MergingTransactionOf<EarnTransaction> {
public:
    explicit EarnTransaction(double credits = 1, int steps = 1) : credits(credits) {
        dbInc = static_cast<uint8_t>(steps);
    }
    void Fields(auto& f) { f("dbi", dbInc), f("cr", credits), f("te", note); }
    void Add(const EarnTransaction& other) { credits += other.credits; }
    bool BeginsGame() const override { return true; }
    bool CheckPreConditions(const TransactionDB&) const override { return credits >= 0; }
    void Apply(TransactionDB& db, bool reApply) override;

    static double Mixed(double mixture, uint64_t version) {
        return std::fmod(mixture * 31 + static_cast<double>(version % 1000) + 1, 1000003);
    }

    double credits;
    NullableText note;
    /// Called while the transaction is applied, and afterwards. Never stored, so a replay doesn't call them.
    std::function<void()> whileApplying, afterwards;
};

}  // namespace velmora::transaction
