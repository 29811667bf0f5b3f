#pragma once

// Before there was one database, each manager had a savegame of its own. These records brought them over,
// once each. Nothing books them any more, but logs still hold them.

#include <string>
#include <vector>

#include "actions/Booking.h"
#include "actions/TutorialValue.h"
#include "core/BoostTypes.h"
#include "core/ShipTypes.h"
#include "gamedb/TransactionFields.h"

namespace velmora::transaction {

bool IsMigrated(const TransactionDB& db, const char* savegame);
void SetMigrated(TransactionDB& db, const char* savegame);

/// Self names its savegame in kSavegame and writes its content in TakeOver.
template <class Self>
class MigrationOf : public TransactionOf<Self> {
public:
    bool CheckPreConditions(const TransactionDB& db) const override {
        return !IsMigrated(db, Self::kSavegame);
    }
    void Apply(TransactionDB& db, bool) override {
        static_cast<const Self&>(*this).TakeOver(db);
        SetMigrated(db, Self::kSavegame);
    }
};

class MigrateWalletTransaction : public MigrationOf<MigrateWalletTransaction> {
public:
    static constexpr const char* kSavegame = "CUR";

    /// How often a product was bought for real money.
    struct PremiumPurchaseData {
        std::string id;
        int32_t count = 0;
        engine::DateTime time;

        void Fields(auto& f) { f("id", id), f("co", count), f("ts", time); }
    };

    void Fields(auto& f) {
        f("cr", credits), f("cy", crystals), f("dm", darkMatter), f("cdm", collecteDarkMatter);
        f("it", Pairs(items, "it", "co")), f("pu", premiumPurchases);
    }
    void TakeOver(TransactionDB& db) const;

private:
    double credits = 0, crystals = 0, darkMatter = 0, collecteDarkMatter = 0;
    ItemCounts items;
    std::vector<PremiumPurchaseData> premiumPurchases;
};

class MigrateTutorialTransaction : public MigrationOf<MigrateTutorialTransaction> {
public:
    static constexpr const char* kSavegame = "TUT";

    void Fields(auto& f) { f("da", tutorial); }
    void TakeOver(TransactionDB& db) const;

private:
    std::vector<TutorialValue> tutorial;
};

class MigrateProgressTransaction : public MigrationOf<MigrateProgressTransaction> {
public:
    static constexpr const char* kSavegame = "PROG";

    void Fields(auto& f) {
        f("se", sector), f("hs", highestSector), f("ke", killedEnemiesInSector), f("di", dimension);
    }
    void TakeOver(TransactionDB& db) const;

private:
    int32_t sector = 0, highestSector = 0, killedEnemiesInSector = 0, dimension = 0;
};

class MigrateShipTransaction : public MigrationOf<MigrateShipTransaction> {
public:
    static constexpr const char* kSavegame = "SHIP";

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

    void Fields(auto& f) { f("msg", acks); }
    void TakeOver(TransactionDB& db) const;

private:
    std::vector<std::string> acks;
};

class MigrateBoostsTransaction : public MigrationOf<MigrateBoostsTransaction> {
public:
    static constexpr const char* kSavegame = "BOO";

    void Fields(auto& f) { f("bo", Pairs(boosts, "bt", "co")); }
    void TakeOver(TransactionDB& db) const;

private:
    OrderedMap<BoostType, int32_t> boosts;
};

class MigrateSettingsTransaction : public MigrationOf<MigrateSettingsTransaction> {
public:
    static constexpr const char* kSavegame = "SET";

    void Fields(auto& f) { f("se", settings); }
    void TakeOver(TransactionDB& db) const;

private:
    OrderedMap<std::string, GenericValue> settings;
};

}  // namespace velmora::transaction
