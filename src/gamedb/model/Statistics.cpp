/*
 * Collects the player's counters, times and histories in sections, and stores them through one
 * Statistics record. Game code changes the sections directly or through the small methods here,
 * which keep related values in step, such as the highest sector with the current one. Each section
 * describes its binary and its JSON form in a pair of Fields methods, with WheelOfFortune's JSON
 * written by Statistics itself. Binary fields are told apart by position alone, so their order is
 * part of the format, and later additions depend on a version check.
 */
#include "gamedb/model/Statistics.h"

#include <algorithm>

#include "core/DateTimeUtil.h"
#include "engine/Platform.h"

using engine::DateTime;

namespace velmora::transaction::db {

void Statistics::Progress::SetSector(int sector) {
    currentSector = sector;
    // Going back to an earlier sector keeps the record: from 12 to 5 leaves the highest at 12.
    highestSector = std::max(highestSector, sector);
}

std::optional<double> Statistics::Progress::SessionTime(DateTime utc) const {
    static const DateTime firstSessions = DateTime::FromDate(2017, 1, 1);
    // A start no later than this date means that no session was recorded. Without the check, the
    // time since a default date would count as one huge session.
    if (LastSessionStart <= firstSessions) return std::nullopt;
    return std::max(0.0, (utc - LastSessionStart).Seconds());  // the clock may have been set back
}

double Statistics::Progress::RealPlayTime() const {
    // PlayTime is only read here, so repeated calls don't add the running session twice. With 3600
    // seconds stored and a session of 120, the result is 3720; without a session it is 3600.
    return PlayTime + SessionTime(engine::TheClock().UtcNow()).value_or(0);
}

void Statistics::Progress::Fields(BinaryFields& f) {
    const int version = f.Version(2);
    f(currentSector, highestSector, Dimension, KilledEnemiesInSector, LastIdleReward);
    // A version 1 record has neither value, so both stay as they were before reading.
    if (version >= 2) f(LastSessionStart, PlayTime);
}

void Statistics::Progress::Fields(JsonFields& f) {
    f("sector", currentSector), f("highestSector", highestSector), f("dimension", Dimension);
    f("sectorKills", KilledEnemiesInSector), f("lastIdleReward", LastIdleReward);
    f("lastSessionStart", LastSessionStart), f("playTime", PlayTime);
}

void Statistics::Kills::Fields(BinaryFields& f) {
    f.Version(1);
    f(enemies, boss);
}

void Statistics::Kills::Fields(JsonFields& f) { f("enemies", enemies), f("boss", boss); }

void Statistics::Currencies::CurrencyStats::MergeSectorToDimension() {
    // The amount moves up one level and the sum of all three stays the same, which is why Sector
    // must be cleared after it was added.
    Dimension += Sector;
    Sector = 0;
}

void Statistics::Currencies::CurrencyStats::MergeDimensionToAccumulated() {
    // Sector is included, so MergeSectorToDimension needn't be called first. Sector 5, Dimension
    // 20 and Accumulated 100 become 0, 0 and 125, with or without that call.
    Accumulated += Dimension + Sector;
    Dimension = Sector = 0;
}

void Statistics::Currencies::CurrencyStats::Fields(BinaryFields& f) {
    f.Version(1);
    f(Sector, Dimension, Accumulated);
}

void Statistics::Currencies::CurrencyStats::Fields(JsonFields& f) {
    f("sector", Sector), f("dimension", Dimension), f("accumulated", Accumulated);
}

void Statistics::Currencies::Fields(BinaryFields& f) {
    f.Version(1);
    f(Credits, SpentDarkMatter);
}

void Statistics::Currencies::Fields(JsonFields& f) {
    f("credits", Credits), f("spentDarkMatter", SpentDarkMatter);
}

void Statistics::Ship::Fields(BinaryFields& f) {
    const int version = f.Version(2);
    f(Scrap, Fragments);
    // Added in version 2; an older record leaves ConvertedScrap unchanged.
    if (version >= 2) f(ConvertedScrap);
}

void Statistics::Ship::Fields(JsonFields& f) {
    f("scrap", Scrap), f("fragments", Fragments), f("convertedScrap", ConvertedScrap);
}

void Statistics::Consumables::Fields(BinaryFields& f) {
    f.Version(1);
    f(counts);
}

void Statistics::Consumables::Fields(JsonFields& f) { f("data", counts); }

void Statistics::DailyRaffleStats::Fields(BinaryFields& f) {
    f.Version(1);
    // The JSON lists these in another order, which is fine there because it uses names. Here the
    // order has to stay.
    f(LastDay, CurrentMonth, RewardsTaken);
}

void Statistics::DailyRaffleStats::Fields(JsonFields& f) {
    f("takenRewards", RewardsTaken), f("lastDay", LastDay), f("currentMonth", CurrentMonth);
}

// This record carries no version, so nothing in it would tell an old layout from a changed one.
void Statistics::ShopStats::PremiumPackageData::Fields(BinaryFields& f) { f(timestamp, pid, transactionId); }
void Statistics::ShopStats::PremiumPackageData::Fields(JsonFields& f) {
    f("pid", pid), f("tid", transactionId), f("ts", timestamp);
}

bool Statistics::ShopStats::HasTransactionId(const std::string& transactionId) const {
    // Compares the transaction's id and not the package's, since the same package can be bought
    // more than once.
    return std::ranges::find(BuyedPremiumPackages, transactionId, &PremiumPackageData::transactionId) !=
           BuyedPremiumPackages.end();
}

int Statistics::ShopStats::GetPremiumPurchaseCount(const std::string& pid) const {
    return static_cast<int>(std::ranges::count(BuyedPremiumPackages, pid, &PremiumPackageData::pid));
}

DateTime Statistics::ShopStats::GetLastPurchaseTime() const {
    // The result when nothing was bought. The loop compares all purchases, so their order in the
    // list doesn't matter.
    DateTime latest = util::DateTimeUtil::kUnixStart;
    for (const PremiumPackageData& purchase : BuyedPremiumPackages)
        latest = std::max(latest, purchase.timestamp);
    return latest;
}

DateTime Statistics::ShopStats::GetLastPurchaseTime(const std::string& pid) const {
    // Stays the result if this package was never bought, even when others were.
    DateTime latest = util::DateTimeUtil::kUnixStart;
    for (const PremiumPackageData& purchase : BuyedPremiumPackages)
        if (purchase.pid == pid) latest = std::max(latest, purchase.timestamp);
    return latest;
}

void Statistics::ShopStats::Fields(BinaryFields& f) {
    f.Version(1);
    f(CrystalsSpent, BuyedPackages, BuyedPremiumPackages);
}

void Statistics::ShopStats::Fields(JsonFields& f) {
    f("spentCrystals", CrystalsSpent);
    f.Data("buyedPackages", BuyedPackages);
    f("buyedPremiumPackages", BuyedPremiumPackages);
}

void Statistics::Ads::AddFreeCrystalView(DateTime time) {
    constexpr size_t kKept = 10;
    freeCrystalViews.push_back(time);
    // Sorting puts the oldest views in front, where the erase below removes them, even if the
    // times didn't arrive in order. With eleven views, end() - 10 points at the second, so just
    // the oldest goes. A new time older than the ten stored ones is itself dropped.
    std::ranges::sort(freeCrystalViews);
    if (freeCrystalViews.size() > kKept)
        freeCrystalViews.erase(freeCrystalViews.begin(), freeCrystalViews.end() - kKept);
}

int Statistics::Ads::GetWatchedAdsCount() const {
    return static_cast<int>(offline + chest + freeCrystalViews.size());
}

void Statistics::Ads::Fields(BinaryFields& f) {
    f.Version(1);
    f(offline, chest, freeCrystalViews);
}

void Statistics::Ads::Fields(JsonFields& f) {
    f("offline", offline), f("chest", chest), f("freeCrystalViews", freeCrystalViews);
}

void Statistics::TechsUsed::Fields(BinaryFields& f) {
    f.Version(1);
    f(usedTechs);
}

void Statistics::TechsUsed::Fields(JsonFields& f) { f.Data("used", usedTechs); }

void Statistics::Chests::MarkChestTaken(DateTime time) {
    // Must run before the id is reset below. Without a current chest, no time is noted under an
    // id, but LastChest still moves.
    if (CurrentChestId && *CurrentChestId != kNoChest) timestamps[*CurrentChestId] = time;
    LastChest = time;
    // Stores the explicit "no chest" value instead of emptying the optional, so the two states
    // stay distinct in the record.
    CurrentChestId = kNoChest;
}

void Statistics::Chests::Fields(BinaryFields& f) {
    f.Version(1);
    f(OpenedChests, LastChest, CurrentChestId, timestamps);
}

void Statistics::Chests::Fields(JsonFields& f) {
    f("chestsOpened", OpenedChests), f("lastChest", LastChest), f("currentChestId", CurrentChestId);
    f("timestamps", timestamps);
}

bool Statistics::Migration::IsMigrated(const std::string& id) const {
    return std::ranges::find(migrated, id) != migrated.end();
}

void Statistics::Migration::SetMigrated(const std::string& id) {
    // Keeps each id once, so marking a migration again doesn't make the list grow.
    if (!IsMigrated(id)) migrated.push_back(id);
}

void Statistics::Migration::Fields(BinaryFields& f) {
    f.Version(1);
    f(migrated);
}

void Statistics::Migration::Fields(JsonFields& f) { f("migrated", migrated); }

void Statistics::Rating::Fields(BinaryFields& f) {
    f.Version(1);
    f(Timestamp, Count, Answer);
}

void Statistics::Rating::Fields(JsonFields& f) {
    f("timestamp", Timestamp), f("count", Count), f("answer", Answer);
}

DateTime Statistics::Meta::InstallTimestamp() const {
    return util::DateTimeUtil::FromUTCUnixtime(installTimestamp);
}

void Statistics::Meta::Fields(BinaryFields& f) {
    // The version decides how far the record reaches: version 2, for example, fills the two DSVGO
    // fields but leaves PlayerTrackingId and installTimestamp untouched.
    const int version = f.Version(4);
    f(InstallVersion, ABGroup, Name);
    if (version >= 2) f(DSVGOAccepted, DSVGOTimestamp);
    if (version >= 3) f(PlayerTrackingId);
    if (version >= 4) f(installTimestamp);
}

void Statistics::Meta::Fields(JsonFields& f) {
    f("installVersion", InstallVersion), f("abGroup", ABGroup), f("name", Name);
    f("dsvgoAccepted", DSVGOAccepted), f("dsvgoClientTimestamp", DSVGOTimestamp);
    f("playerTrackingId", PlayerTrackingId), f("installTs", installTimestamp);
}

void Statistics::Achievements::Fields(BinaryFields& f) {
    f.Version(1);
    f(taken, seen);
}

void Statistics::Achievements::Fields(JsonFields& f) { f("taken", taken), f("seen", seen); }

void Statistics::Events::SetEventBossDrop(const std::string& eventId, int sector, int amount) {
    // Adds to the sector's amount instead of replacing it: calls with 2 and then 3 leave 5. The
    // first drop creates the entries for the event and the sector.
    eventData[eventId].tokenDrops[sector] += amount;
}

int Statistics::Events::GetEventBossDrop(const std::string& eventId, int sector) const {
    // Uses Get and not [], because a const query must not create an entry for the event.
    return eventData.Get(eventId).tokenDrops.Get(sector);
}

int Statistics::Events::GetEventBossDrop(const std::string& eventId) const {
    // The event's total over all its sectors: drops of 5 and 3 in two sectors give 8.
    return SumOf(eventData.Get(eventId).tokenDrops);
}

void Statistics::Events::EventEntry::Fields(BinaryFields& f) {
    f.Version(1);
    f(tokenDrops, takenReward);
}

void Statistics::Events::EventEntry::Fields(JsonFields& f) {
    f("tokenDrops", tokenDrops), f("takenReward", takenReward);
}

void Statistics::Events::Fields(BinaryFields& f) {
    f.Version(1);
    f(eventData);
}

void Statistics::Events::Fields(JsonFields& f) { f("data", eventData); }

void Statistics::WheelOfFortune::Entry::Fields(BinaryFields& f) {
    f.Version(1);
    f(lastUsed, draws);
}

void Statistics::WheelOfFortune::Entry::Fields(JsonFields& f) { f("lastUsed", lastUsed), f("draws", draws); }

void Statistics::WheelOfFortune::Fields(BinaryFields& f) {
    f.Version(1);
    f(entries);
}

void Statistics::Fields(BinaryFields& f) {
    // This version covers only the list of sections; a change inside a section raises that
    // section's own version. A new section goes at the end with its own check, so that older
    // records can still be read.
    const int version = f.Version(5);
    f(progress, kills, currencies, ship, consumables, dailyRaffle, shop, ads, techsUsed);
    f(chests, migration, rating, meta, achievements);
    if (version >= 2) f(events);
    if (version >= 3) f(wheelOfFortune);
    if (version >= 4) f(eventProgress);
    if (version >= 5) f(timers);
}

void Statistics::Fields(JsonFields& f) {
    f("progress", progress), f("kills", kills), f("currencies", currencies), f("ship", ship);
    f("consumables", consumables), f("dailyRaffle", dailyRaffle), f("shop", shop), f("ads", ads);
    f("tech", techsUsed), f("chests", chests), f("migration", migration), f("rating", rating);
    f("meta", meta), f("achievements", achievements), f("events", events);
    // The entries are written directly under this name, without the extra level that the binary
    // record has.
    f("wheelOfFortune", wheelOfFortune.entries);
    f("eventProgress", eventProgress), f("timers", timers);
}

}  // namespace velmora::transaction::db
