/*
 * Registers the transaction type and applies it: credits are added first, so an exception from
 * whileApplying leaves them added and the dark matter not yet mixed.
 */
#include "gamedb/EarnTransaction.h"

#include "gamedb/TransactionV1Manager.h"

namespace velmora::transaction {

namespace {
const RegisterTransaction<EarnTransaction> kEarn{TransactionV1Type(901)};
}

void EarnTransaction::Apply(TransactionDB& db, bool) {
    db.Inventory.Currencies.Credits += credits;
    if (whileApplying) whileApplying();
    db.Inventory.Currencies.DarkMatter = Mixed(db.Inventory.Currencies.DarkMatter, DBVersion());
    if (afterwards) db.AfterApply(afterwards);
}

}  // namespace velmora::transaction
