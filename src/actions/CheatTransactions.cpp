/*
 * Ties each cheat class to its TransactionV1Type, so that a stored record can be turned back into
 * an object of the right class. Constructing the constants does the work, and nothing reads them
 * afterwards. A further class in the header needs its own constant here.
 */
#include "actions/CheatTransactions.h"

#include "gamedb/TransactionV1Manager.h"

namespace velmora::transaction {

namespace {
const RegisterTransaction<CHEAT_FinishSectorTransaction> kFinishSector{TransactionV1Type::CHEAT_FinishSector};
const RegisterTransaction<CHEAT_SetCrystalsTransaction> kSetCrystals{TransactionV1Type::CHEAT_SetCrystals};
const RegisterTransaction<CHEAT_SetCreditsTransaction> kSetCredits{TransactionV1Type::CHEAT_SetCredits};
const RegisterTransaction<CHEAT_SetDarkMatterTransaction> kSetDarkMatter{
    TransactionV1Type::CHEAT_SetDarkMatter};
const RegisterTransaction<CHEAT_SetItemsTransaction> kSetItems{TransactionV1Type::CHEAT_SetItems};
const RegisterTransaction<CHEAT_SetShipConfigTransaction> kSetShipConfig{
    TransactionV1Type::CHEAT_SetShipConfig};
const RegisterTransaction<CHEAT_ResetEventProgressTransaction> kResetEventProgress{
    TransactionV1Type::CHEAT_ResetEventProgress};
}  // namespace

}  // namespace velmora::transaction
