#include "rules/GameProgressManager.h"

#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Statistics.h"

namespace velmora {

int GameProgressManager::HighestSector() const {
    return transaction::TransactionDBManager::Instance().Statistics().progress.HighestSector();
}

}  // namespace velmora
