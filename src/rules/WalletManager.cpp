#include "rules/WalletManager.h"

#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Inventory.h"

namespace velmora {

double WalletManager::DarkMatter() const {
    return transaction::TransactionDBManager::Instance().Inventory().Currencies.DarkMatter;
}

}  // namespace velmora
