/*
 * A player's starting state is written here, for all four versions of the record. InitGameOf asks
 * IsFirst as its precondition and then calls Start with the game version and the number of its
 * record version. Start writes the installation facts that this record version carries, and adds
 * the starting equipment only for a new game.
 */
#include "actions/InitGameTransactions.h"

#include <utility>

#include "core/DateTimeUtil.h"
#include "gamedb/TransactionDB.h"
#include "gamedb/TransactionV1Manager.h"

namespace velmora::transaction {

namespace {
const RegisterTransaction<InitGameTransaction> kInitGame{TransactionV1Type::InitGame};
const RegisterTransaction<InitGameTransaction_v2> kInitGame2{TransactionV1Type::InitGame_v2};
const RegisterTransaction<InitGameTransaction_v3> kInitGame3{TransactionV1Type::InitGame_v3};
const RegisterTransaction<InitGameTransaction_v4> kInitGame4{TransactionV1Type::InitGame_v4};
}  // namespace

NewGame::NewGame(int version, std::string abGroup, std::string platform, std::string installReferrer,
                 engine::DateTime utcNow)
    : version(version),
      abGroup(std::move(abGroup)),
      platform(std::move(platform)),
      installReferrer(std::move(installReferrer)),
      time(util::DateTimeUtil::ToUTCUnixtime(utcNow)) {}

// A latest transaction of 0 means that the database hasn't seen any yet.
bool NewGame::IsFirst(const TransactionDB& db) { return db.LatestTransaction() == 0; }

// Two versions are at work: recordVersion tells which fields were stored, and the member version
// whether this is a new game. A third-version record with version 1 sets the group and the
// equipment, but no install time.
void NewGame::Start(TransactionDB& db, const std::string& installVersion, int recordVersion) const {
    db::Statistics::Meta& meta = db.Statistics.meta;
    meta.InstallVersion = installVersion;
    if (recordVersion >= 2) meta.ABGroup = abGroup.value_or("");
    if (version != 1) return;
    // In older records time is still 0, which would date the installation to 1970.
    if (recordVersion >= 4) meta.SetInstallTimestamp(time);
    db.Statistics.progress.SetSector(1);
    db.Statistics.progress.Dimension = 1;
    for (const auto property :
         {ShipPropertyType::Abilities, ShipPropertyType::Missile, ShipPropertyType::Hull})
        db.ShipData.upgrades.IncLevel(property, 1);
    db.Inventory.Consumables.AddItemToInventory(ConsumableItemType::RepairKit, 3);
}

}  // namespace velmora::transaction
