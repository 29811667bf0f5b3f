/*
 * Books the course of a sector. Kills add credits and counts, Book closes the sector and moves to
 * the next, a lost boss fight takes boosts away, and the jump returns to sector 1 in the next
 * dimension. The credit statistics move along in stages: each gain enters the sector value, a
 * completed sector merges that into the dimension, and a jump merges the dimension into the
 * accumulated total.
 */
#include "actions/SectorTransactions.h"

#include "actions/Notifications.h"
#include "engine/Numbers.h"
#include "gamedb/TransactionDB.h"
#include "gamedb/TransactionV1Manager.h"

namespace velmora::transaction {

using engine::ToInteger;

namespace {
const RegisterTransaction<KillLevelEnemyTransaction> kKillLevelEnemy{TransactionV1Type::KillLevelEnemy};
// The two versions have separate type numbers and fields, but book through the same
// SectorReward::Book.
const RegisterTransaction<CompleteSectorTransaction> kCompleteSector{TransactionV1Type::CompleteSector};
const RegisterTransaction<CompleteSectorTransaction_v2> kCompleteSector2{
    TransactionV1Type::CompleteSector_v2};
const RegisterTransaction<BossFailedTransaction> kBossFailed{TransactionV1Type::BossFailed};
const RegisterTransaction<DimensionJumpTransaction> kDimensionJump{TransactionV1Type::DimensionJump};
}  // namespace

// The context needs no merging, since Agrees demands that it is equal. Records of 3 enemies for 40
// credits and 1 enemy for 10 become 4 enemies for 50.
void KillLevelEnemyTransaction::Add(const KillLevelEnemyTransaction& other) {
    amountCredits += other.amountCredits;
    enemies += other.enemies;
    timeElpased += other.timeElpased;
}

void KillLevelEnemyTransaction::Apply(TransactionDB& db, bool) {
    db.Inventory.Currencies.Credits += amountCredits;
    db.Statistics.currencies.Credits.AddSectorValue(amountCredits);
    // This count starts again with each sector, the one in kills runs on.
    db.Statistics.progress.KilledEnemiesInSector += enemies;
    db.Statistics.kills.enemies += ToInteger<uint64_t>(enemies);
    db.ShipData.boosts.ReduceTemporaryBoostTime(timeElpased);
    if (!withEvent) return;
    // The amount is copied into the callback, which therefore doesn't depend on this record still
    // existing.
    db.AfterApply([amount = amountCredits] {
        Notify().CreditsIncreased(amount);
        Notify().SectorProgressChanged();
    });
}

void SectorReward::Book(TransactionDB& db) const {
    db.Inventory.Currencies.Credits += credits;
    db.Statistics.currencies.Credits.AddSectorValue(credits);
    // Has to follow AddSectorValue, or the credits just earned would be missing from the merge.
    db.Statistics.currencies.Credits.MergeSectorToDimension();
    db.Inventory.Currencies.CollectedDarkMatter += darkMatter;
    CollectFragments(db, shipParts);
    // Only the old version fills scrap, and only the new one items and token drops, so one booking
    // serves both.
    if (scrap > 0) CollectItem(db, ConsumableItemType::Scrap, scrap);
    for (const auto& [item, amount] : items) CollectItem(db, item, amount);
    for (const auto& [slot, id] : assignedTech) db.ShipData.techs.AssignTech(slot, id);

    db::Statistics::Progress& progress = db.Statistics.progress;
    // Has to come before IncSector: the drop belongs to the sector just completed, not to the one
    // that follows.
    for (const auto& [event, amount] : tokenDrops)
        db.Statistics.events.SetEventBossDrop(event, progress.CurrentSector(), amount);
    progress.IncSector();
    progress.KilledEnemiesInSector = 0;
    if (hasBoss) ++db.Statistics.kills.boss;
}

void BossFailedTransaction::Apply(TransactionDB& db, bool) {
    db.ShipData.boosts.ReduceTemporaryBoostTime(timeElapsed);
    db.ShipData.boosts.DiscardTemporaryBoost(TemporaryBoostType::HyperDrive);
    db.ShipData.boosts.BountyRushCount = 0;
    if (!withEvents) return;
    db.AfterApply([] {
        Notify().BoostsUpdated();
        Notify().BountyRushChanged();
    });
}

bool DimensionJumpTransaction::CheckPreConditions(const TransactionDB& db) const {
    // The dark matter is compared exactly: if it grew from 120 to 121 since the player looked, the
    // jump is refused. A repeated jump fails too, because the first one raised the dimension. The
    // sector isn't compared.
    return db.Statistics.progress.Dimension == dimension &&
           db.Inventory.Currencies.CollectedDarkMatter == darkMatter;
}

void DimensionJumpTransaction::Apply(TransactionDB& db, bool) {
    db::Currencies& money = db.Inventory.Currencies;
    money.Credits = 0;
    // With 120 collected, a factor of 1.5 and 30 already owned, the player has 210. The collected
    // amount is then set to zero, so it isn't paid again.
    money.DarkMatter = darkMatter * factor + money.DarkMatter;
    money.CollectedDarkMatter = 0;
    db.Statistics.currencies.Credits.MergeDimensionToAccumulated();
    GiveItems(db, items);
    for (const auto property : {ShipPropertyType::MachineGun, ShipPropertyType::Missile,
                                ShipPropertyType::Abilities, ShipPropertyType::Hull})
        db.ShipData.upgrades.SetLevel(property, 1);
    db.Statistics.progress.SetSector(1);
    ++db.Statistics.progress.Dimension;
    db.Statistics.progress.KilledEnemiesInSector = 0;
}

}  // namespace velmora::transaction
