/*
 * Writes the content of old savegames into the database and keeps the marks that say which
 * savegames are done. A record is first filled by calls such as AddPremiumPurchase,
 * AddTutorialValue or SetVersionData, which merge duplicates or put in defaults. Later its
 * TakeOver copies the collected values to the matching part of the database. The template in the
 * header calls TakeOver and then sets the mark through SetMigrated, and it asks IsMigrated
 * beforehand.
 */
#include "actions/MigrationTransactions.h"

#include "gamedb/TransactionDB.h"
#include "gamedb/TransactionV1Manager.h"

namespace velmora::transaction {

namespace {
// These constants are initialized at program start, and each pairs one record class with its
// TransactionV1Type value. Nothing else here refers to them.
const RegisterTransaction<MigrateWalletTransaction> kWallet{TransactionV1Type::MigrateWallet};
const RegisterTransaction<MigrateTutorialTransaction> kTutorial{TransactionV1Type::MigrateTutorial};
const RegisterTransaction<MigrateProgressTransaction> kProgress{TransactionV1Type::MigrateProgress};
const RegisterTransaction<MigrateShipTransaction> kShip{TransactionV1Type::MigrateShip};
const RegisterTransaction<MigrateDailyRaffleTransaction> kDailyRaffle{TransactionV1Type::MigrateDailyRaffle};
const RegisterTransaction<MigrateContextTransaction> kContext{TransactionV1Type::MigrateContext};
const RegisterTransaction<MigrateDevMsgTransaction> kMigrateDevMsg{TransactionV1Type::MigrateDevMsg};
const RegisterTransaction<MigrateBoostsTransaction> kBoosts{TransactionV1Type::MigrateBoosts};
const RegisterTransaction<MigrateSettingsTransaction> kSettings{TransactionV1Type::MigrateSettings};

/// The entry with that id, a new one if there is none.
template <class Entry>
Entry& EntryOf(std::vector<Entry>& entries, const std::string& id, std::string Entry::*idOf) {
    // A linear search that compares the member idOf points to, so one function serves entries
    // whose key has another name. The returned reference points into the vector and is only good
    // until the next entry is added.
    const auto found = std::ranges::find(entries, id, idOf);
    if (found != entries.end()) return *found;
    Entry& added = entries.emplace_back();
    added.*idOf = id;
    return added;
}
}  // namespace

bool IsMigrated(const TransactionDB& db, const char* savegame) {
    return db.Statistics.migration.IsMigrated(savegame);
}

void SetMigrated(TransactionDB& db, const char* savegame) { db.Statistics.migration.SetMigrated(savegame); }

// Two purchases and then three of the same id leave one entry with count 5. Its time is that of
// the last call, even if an earlier call had a later time.
void MigrateWalletTransaction::AddPremiumPurchase(const std::string& id, int count, engine::DateTime time) {
    PremiumPurchaseData& purchase = EntryOf(premiumPurchases, id, &PremiumPurchaseData::id);
    purchase.count += count;
    purchase.time = time;
}

// The currencies are assigned as a whole, so balances that were in the database before are
// replaced, not added to.
void MigrateWalletTransaction::TakeOver(TransactionDB& db) const {
    db.Inventory.Currencies = {.Credits = credits,
                               .DarkMatter = darkMatter,
                               .CollectedDarkMatter = collecteDarkMatter,
                               .Crystals = crystals};
    for (const auto& [item, count] : items) db.Inventory.Consumables.SetItemCount(item, count);
    int64_t room = 64 << 10;  // a limit in bytes, since a damaged savegame can contain any count
    // Each purchase is booked singly, and all products share the room. With an id of 8 characters
    // one booking costs 40 bytes, so 1638 fit into the 65536 and the next is dropped. Once the
    // room is used up it stays at or below zero, so later products add nothing either. A count of
    // zero or less books nothing.
    for (const PremiumPurchaseData& purchase : premiumPurchases)
        for (int i = 0; i < purchase.count && (room -= 32 + std::ssize(purchase.id)) > 0; ++i)
            db.Statistics.shop.AddPremiumPackage(purchase.time, purchase.id, kLegacyPurchase);
}

// A second value for the same key replaces the first, so the record holds one entry for each key
// added here.
void MigrateTutorialTransaction::AddTutorialValue(const std::string& key, GenericValue value) {
    EntryOf(tutorial, key, &TutorialValue::key).val = std::move(value);
}

void MigrateTutorialTransaction::TakeOver(TransactionDB& db) const {
    for (const TutorialValue& entry : tutorial) db.TutorialData.SetTutorialKey(entry.key, entry.val);
}

void MigrateProgressTransaction::TakeOver(TransactionDB& db) const {
    db::Statistics::Progress& progress = db.Statistics.progress;
    progress.SetSector(sector);
    progress.SetHighestSector(highestSector);
    progress.KilledEnemiesInSector = killedEnemiesInSector;
    progress.Dimension = dimension;
}

// An id of "<empty>" from SetTech is handed to AssignTech like any other, so a cleared slot is
// carried over too.
void MigrateShipTransaction::TakeOver(TransactionDB& db) const {
    db::ShipData& ship = db.ShipData;
    for (const auto& [type, level] : upgrades) ship.upgrades.SetLevel(type, level);
    for (const auto& [slot, id] : techs) ship.techs.AssignTech(slot, id);
    for (const auto& [id, count] : fragments) ship.fragments.Set(id, count);
    for (const std::string& id : seenTechs) ship.markers.MarkTechSeen(id);
    for (const auto& [id, tier] : seenShipParts) ship.markers.MarkShipPartSeen(id, tier);
    for (const auto& [type, id] : selectedShipPart) ship.config.AssignPart(type, id);
    for (const auto& [type, style] : selectedShipStyle) ship.config.AssignStyle(type, style);
}

void MigrateDailyRaffleTransaction::TakeOver(TransactionDB& db) const {
    db.Statistics.dailyRaffle = {
        .LastDay = lastDay, .CurrentMonth = currentMonth, .RewardsTaken = rewardsTaken};
}

// Defaults are put in here and not in TakeOver, so the stored record already contains them. An
// empty name, for example, is stored as "Player".
void MigrateContextTransaction::SetVersionData(const std::string& installVersion, const std::string& abGroup,
                                               const std::string& name) {
    this->installVersion = installVersion.empty() ? "<UNKNOWN>" : installVersion;
    this->abGroup = abGroup.empty() ? "default" : abGroup;
    this->name = name.empty() ? "Player" : name;
}

void MigrateContextTransaction::TakeOver(TransactionDB& db) const {
    using RatingResult = db::Statistics::Rating::RatingResult;
    db.Statistics.meta.InstallVersion = installVersion;
    db.Statistics.meta.ABGroup = abGroup;
    db.Statistics.meta.Name = name;
    // The record only knows whether the player answered, so true becomes Yes and false becomes
    // NoAnswer.
    db.Statistics.rating = {.Timestamp = ratingTimestamp,
                            .Count = ratingCount,
                            .Answer = ratingAnswered ? RatingResult::Yes : RatingResult::NoAnswer};
}

void MigrateDevMsgTransaction::TakeOver(TransactionDB& db) const {
    for (const std::string& id : acks) db.Messages.devMessages.AddMsgId(id);
}

void MigrateBoostsTransaction::TakeOver(TransactionDB& db) const {
    for (const auto& [type, level] : boosts) db.ShipData.boosts.SetPermanentBoost(type, level);
}

void MigrateSettingsTransaction::TakeOver(TransactionDB& db) const {
    for (const auto& [key, value] : settings) db.Inventory.settings.Set(key, value);
}

}  // namespace velmora::transaction
