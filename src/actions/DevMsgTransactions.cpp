/*
 * Pays the gifts of a developer message into the player's database. Check and payment meet in the
 * list of acknowledged message ids: Give adds the id that IsNew looks for. One Give serves all
 * three record versions, because gifts that a version lacks stay empty and their loops do nothing.
 */
#include "actions/DevMsgTransactions.h"

#include "actions/Notifications.h"
#include "gamedb/TransactionDB.h"
#include "gamedb/TransactionV1Manager.h"

namespace velmora::transaction {

namespace {
const RegisterTransaction<DevMsgTransaction> kDevMsg{TransactionV1Type::DevMsg};
const RegisterTransaction<DevMsgTransaction_v2> kDevMsg2{TransactionV1Type::DevMsg_v2};
const RegisterTransaction<DevMsgTransaction_v3> kDevMsg3{TransactionV1Type::DevMsg_v3};
}  // namespace

bool DeveloperGift::IsNew(const TransactionDB& db) const {
    return !db.Messages.devMessages.hasAckedMsgId(messageId);
}

void DeveloperGift::Give(TransactionDB& db) const {
    db.Inventory.Currencies.Crystals += crystals;
    db.Inventory.Currencies.DarkMatter += darkMatter;
    GiveItems(db, items);
    for (const auto boost : premiumBoosts) db.ShipData.boosts.SetPremiumBoost(boost);
    for (const auto& [type, amount] : energy)
        db.Inventory.energy.AddEnergy(type, static_cast<float>(amount), energyTime);
    db.Messages.devMessages.AddMsgId(messageId);
    // withEvent is not among the stored fields and defaults to false.
    if (!withEvent) return;
    db.AfterApply([crystals = crystals, darkMatter = darkMatter] {
        Notify().CrystalsIncreased(crystals);
        Notify().DarkMatterIncreased(darkMatter);
        Notify().InventoryChanged();
    });
}

}  // namespace velmora::transaction
