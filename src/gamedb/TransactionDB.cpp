#include "gamedb/TransactionDB.h"

#include <utility>

#include "engine/Log.h"
#include "gamedb/TransactionV1Manager.h"

namespace velmora::transaction {

bool TransactionDB::applyTransaction(TransactionV1& transaction, bool isReapply) {
    if (inTransaction) {
        engine::LogError("Cannot interrupt current Transaction!");
        return false;
    }
    if (transaction.DBVersion() != latestTransaction) {
        engine::LogInfo("Ignoring Transaction " + ClassNameOf(transaction) + " " +
                        std::to_string(transaction.DBVersion()));
        return false;
    }
    {
        struct Guard {
            bool& flag;
            explicit Guard(bool& flag) : flag(flag) { flag = true; }
            ~Guard() { flag = false; }
        } guard(inTransaction);
        notifications.clear();
        transaction.Apply(*this, isReapply);
        latestTransaction += transaction.DBIncrement();
    }
    // Whoever hears of this may book a transaction of its own, which fills the list anew.
    auto due = std::exchange(notifications, {});
    for (const auto& notify : due) notify();
    return true;
}

}  // namespace velmora::transaction
