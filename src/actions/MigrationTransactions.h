/*
 * Defines nine record types that share one course of events and differ only in their content. A
 * caller fills a record through its constructor or its setters, and Fields names the members that
 * are stored with it. CheckPreConditions turns the record down if its savegame is already marked
 * in the database; otherwise Apply has TakeOver write the content and then sets the mark. That
 * mark, kept under the text in kSavegame, is the only state the types share.
 */
#pragma once

// Before there was one database, each manager had a savegame of its own. These records carry them over to the
// database, once each: when such files are found on the device, or come with an account from back then.

#include <algorithm>
#include <string>
#include <vector>

#include "actions/Booking.h"
#include "actions/TutorialValue.h"
#include "core/BoostTypes.h"
#include "core/ShipTypes.h"
#include "gamedb/TransactionFields.h"

namespace velmora::transaction {

/// Stands in for the store's transaction id, for purchases from before there was a database.
inline constexpr const char* kLegacyPurchase = "<LEGACY>";

// The template below reaches the mark only through these two functions. Their bodies are in the
// .cpp, so the template itself uses no member of TransactionDB.
bool IsMigrated(const TransactionDB& db, const char* savegame);
void SetMigrated(TransactionDB& db, const char* savegame);

/// The derived class names its savegame in kSavegame, and its TakeOver writes the content to the database.
template <class Self>
class MigrationOf : public TransactionOf<Self> {
public:
    // A second record for the same savegame gets false here, whatever it contains. Without this,
    // old balances would overwrite what the player has earned since.
    bool CheckPreConditions(const TransactionDB& db) const override {
        return !IsMigrated(db, Self::kSavegame);
    }
    // Doesn't look at the mark itself, so the check has to come before. The cast picks the derived
    // class's TakeOver at compile time, without a virtual call. The mark is set last: if TakeOver
    // throws, the savegame doesn't count as migrated.
    void Apply(TransactionDB& db, bool) override {
        static_cast<const Self&>(*this).TakeOver(db);
        SetMigrated(db, Self::kSavegame);
    }
};

class MigrateWalletTransaction : public MigrationOf<MigrateWalletTransaction> {
public:
    // This text is the key of the mark in the database. With another text, a savegame that was
    // already taken over would count as new. The same holds for the other record types.
    static constexpr const char* kSavegame = "CUR";

    /// How often a product was bought for real money.
    struct PremiumPurchaseData {
        std::string id;
        int32_t count = 0;
        // All purchases of this entry are booked with this one time, since single times aren't
        // kept.
        engine::DateTime time;

        void Fields(auto& f) { f("id", id), f("co", count), f("ts", time); }
    };

    MigrateWalletTransaction() = default;
    // All four are doubles, so the compiler won't notice swapped arguments: crystals come second,
    // before the dark matter.
    MigrateWalletTransaction(double credits, double crystals, double darkMatter, double collecteDarkMatter)
        : credits(credits),
          crystals(crystals),
          darkMatter(darkMatter),
          collecteDarkMatter(collecteDarkMatter) {}
    // Amounts add up, unlike in the setters of the ship record: 3 and then 2 of an item give 5.
    void AddItems(ConsumableItemType item, int amount) { items[item] += amount; }
    /// Of the same product, the counts add up and the last time stays.
    void AddPremiumPurchase(const std::string& id, int count, engine::DateTime time);

    // The short keys are part of the stored format. If one is renamed, its value is no longer
    // found in records written before.
    void Fields(auto& f) {
        f("cr", credits), f("cy", crystals), f("dm", darkMatter), f("cdm", collecteDarkMatter);
        f("it", Pairs(items, "it", "co")), f("pu", premiumPurchases);
    }
    // Has to be public, because the base class template calls it on the derived type and has no
    // access to private members.
    void TakeOver(TransactionDB& db) const;

private:
    double credits = 0, crystals = 0, darkMatter = 0, collecteDarkMatter = 0;
    ItemCounts items;
    std::vector<PremiumPurchaseData> premiumPurchases;
};

class MigrateTutorialTransaction : public MigrationOf<MigrateTutorialTransaction> {
public:
    static constexpr const char* kSavegame = "TUT";

    void AddTutorialValue(const std::string& key, GenericValue value);

    void Fields(auto& f) { f("da", tutorial); }
    void TakeOver(TransactionDB& db) const;

private:
    std::vector<TutorialValue> tutorial;
};

class MigrateProgressTransaction : public MigrationOf<MigrateProgressTransaction> {
public:
    static constexpr const char* kSavegame = "PROG";

    MigrateProgressTransaction() = default;
    // The highest sector can't be below the current one: sector 12 with a highest sector of 9
    // gives 12 for both. This is done only here; values that come in through Fields are taken as
    // they are.
    MigrateProgressTransaction(int sector, int highestSector, int killedEnemiesInSector, int dimension)
        : sector(sector),
          highestSector(std::max(highestSector, sector)),
          killedEnemiesInSector(killedEnemiesInSector),
          dimension(dimension) {}

    void Fields(auto& f) {
        f("se", sector), f("hs", highestSector), f("ke", killedEnemiesInSector), f("di", dimension);
    }
    void TakeOver(TransactionDB& db) const;

private:
    int32_t sector = 0, highestSector = 0, killedEnemiesInSector = 0, dimension = 0;
};

// The setters for upgrades, slots, fragments and parts write to maps, so the last call for a key
// wins. The seen techs are a plain list and need their own test for duplicates.
class MigrateShipTransaction : public MigrationOf<MigrateShipTransaction> {
public:
    static constexpr const char* kSavegame = "SHIP";

    /// An empty id: nothing in that slot.
    void SetTech(int slot, const std::string& id) { techs[slot] = id.empty() ? "<empty>" : id; }
    // An id that is already in the list is ignored, so the order is that of the first calls.
    void AddSeenTech(const std::string& id) {
        if (std::ranges::find(seenTechs, id) == seenTechs.end()) seenTechs.push_back(id);
    }
    void SetShipUpgrade(ShipPropertyType type, int level) { upgrades[type] = level; }
    void SetFragment(const std::string& id, int count) { fragments[id] = count; }
    void SetSeenShipPart(const std::string& id, int tier) { seenShipParts[id] = tier; }
    void SetSelectedShipPart(ShipPartType type, const std::string& id) { selectedShipPart[type] = id; }
    void SetSelectedShipStyle(ShipPartType type, ShipColorStyle style) { selectedShipStyle[type] = style; }

    void Fields(auto& f) {
        f("up", upgrades), f("te", techs), f("fr", fragments), f("st", seenTechs), f("ssp", seenShipParts);
        f("sp", selectedShipPart), f("ss", selectedShipStyle);
    }
    void TakeOver(TransactionDB& db) const;

private:
    OrderedMap<ShipPropertyType, int32_t> upgrades;
    OrderedMap<int32_t, std::string> techs;
    FragmentCounts fragments;
    std::vector<std::string> seenTechs;
    OrderedMap<std::string, int32_t> seenShipParts;
    OrderedMap<ShipPartType, std::string> selectedShipPart;
    OrderedMap<ShipPartType, ShipColorStyle> selectedShipStyle;
};

class MigrateDailyRaffleTransaction : public MigrationOf<MigrateDailyRaffleTransaction> {
public:
    static constexpr const char* kSavegame = "DAILY_RAFFLE";

    MigrateDailyRaffleTransaction() = default;
    MigrateDailyRaffleTransaction(engine::DateTime lastDay, engine::DateTime currentMonth, int rewardsTaken)
        : lastDay(lastDay), currentMonth(currentMonth), rewardsTaken(rewardsTaken) {}

    void Fields(auto& f) { f("ld", lastDay), f("cm", currentMonth), f("rt", rewardsTaken); }
    void TakeOver(TransactionDB& db) const;

private:
    engine::DateTime lastDay, currentMonth;
    int32_t rewardsTaken = 0;
};

/// The installation, the player's name and the rating.
class MigrateContextTransaction : public MigrationOf<MigrateContextTransaction> {
public:
    static constexpr const char* kSavegame = "CTX";

    /// Empty texts are replaced by defaults.
    void SetVersionData(const std::string& installVersion, const std::string& abGroup,
                        const std::string& name);
    // Replaces all three values together, so time, count and answer always come from the same
    // call.
    void SetRatingData(engine::DateTime time, int count, bool answered) {
        ratingTimestamp = time;
        ratingCount = count;
        ratingAnswered = answered;
    }

    void Fields(auto& f) {
        f("iv", installVersion), f("ab", abGroup), f("na", name), f("rts", ratingTimestamp);
        f("ra", ratingAnswered), f("rc", ratingCount);
    }
    void TakeOver(TransactionDB& db) const;

private:
    std::string installVersion, abGroup, name;
    engine::DateTime ratingTimestamp;
    bool ratingAnswered = false;
    int32_t ratingCount = 0;
};

class MigrateDevMsgTransaction : public MigrationOf<MigrateDevMsgTransaction> {
public:
    static constexpr const char* kSavegame = "NB_DEVMSG";

    // Unlike AddSeenTech, this doesn't test for duplicates: an id added twice is stored twice and
    // passed on twice.
    void AddDevMsg(std::string id) { acks.push_back(std::move(id)); }

    void Fields(auto& f) { f("msg", acks); }
    void TakeOver(TransactionDB& db) const;

private:
    std::vector<std::string> acks;
};

// The levels end up as permanent boosts in the ship's data.
class MigrateBoostsTransaction : public MigrationOf<MigrateBoostsTransaction> {
public:
    static constexpr const char* kSavegame = "BOO";

    void SetBoost(BoostType type, int level) { boosts[type] = level; }

    // The level is stored under "co", the key that the wallet record uses for counts.
    void Fields(auto& f) { f("bo", Pairs(boosts, "bt", "co")); }
    void TakeOver(TransactionDB& db) const;

private:
    OrderedMap<BoostType, int32_t> boosts;
};

class MigrateSettingsTransaction : public MigrationOf<MigrateSettingsTransaction> {
public:
    static constexpr const char* kSavegame = "SET";

    // A later value for the same key replaces the earlier one, also when it is of another type.
    void Set(const std::string& key, GenericValue value) { settings[key] = std::move(value); }

    void Fields(auto& f) { f("se", settings); }
    void TakeOver(TransactionDB& db) const;

private:
    OrderedMap<std::string, GenericValue> settings;
};

}  // namespace velmora::transaction
