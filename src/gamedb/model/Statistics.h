#pragma once

// The player's progress and history: sectors, fights, money earned and spent, items used, purchases, adverts,
// chests, achievements and events. Where a record has plain fields, transactions write them directly.

#include <optional>
#include <string>
#include <vector>

#include "core/ItemTypes.h"
#include "gamedb/DatabasePart.h"
#include "gamedb/RecordFields.h"
#include "gamedb/model/StatisticsEventProgress.h"
#include "gamedb/model/StatisticsTimers.h"

namespace velmora::transaction::db {

class Statistics : public DatabasePart {
public:
    class Progress {
    public:
        int32_t Dimension = 0;  // the first one is 1
        int32_t KilledEnemiesInSector = 0;
        engine::DateTime LastIdleReward;    // offline earnings count from here
        engine::DateTime LastSessionStart;  // UTC
        double PlayTime = 0;                // seconds in finished sessions

        int CurrentSector() const { return currentSector; }
        int HighestSector() const { return highestSector; }
        void SetSector(int sector);
        void IncSector() { SetSector(currentSector + 1); }
        void SetHighestSector(int sector) { highestSector = sector; }
        /// Seconds from the current session's start until then; none when no session has begun.
        std::optional<double> SessionTime(engine::DateTime utc) const;
        /// Including the current session.
        double RealPlayTime() const;

        void Fields(BinaryFields& f);
        void Fields(JsonFields& f);

    private:
        int32_t currentSector = 0;
        int32_t highestSector = 0;
    };

    struct Kills {
        uint64_t enemies = 0;
        uint64_t boss = 0;

        void Fields(BinaryFields& f);
        void Fields(JsonFields& f);
    };

    struct Currencies {
        /// Credits earned, by period.
        struct CurrencyStats {
            double Sector = 0;       // in this sector
            double Dimension = 0;    // in earlier sectors of this dimension
            double Accumulated = 0;  // in earlier dimensions

            void AddSectorValue(double amount) { Sector += amount; }
            void MergeSectorToDimension();
            void MergeDimensionToAccumulated();
            double Amount() const { return Sector + Dimension + Accumulated; }

            void Fields(BinaryFields& f);
            void Fields(JsonFields& f);
        };

        CurrencyStats Credits;
        double SpentDarkMatter = 0;

        void Fields(BinaryFields& f);
        void Fields(JsonFields& f);
    };

    struct Ship {
        uint64_t Scrap = 0;
        uint64_t Fragments = 0;
        uint64_t ConvertedScrap = 0;

        void Fields(BinaryFields& f);
        void Fields(JsonFields& f);
    };

    /// Used items. Only repair kits are counted.
    struct Consumables {
        OrderedMap<ConsumableItemType, uint64_t> counts;

        void addUsedItem(ConsumableItemType type, uint64_t count) { counts[type] += count; }

        void Fields(BinaryFields& f);
        void Fields(JsonFields& f);
    };

    struct DailyRaffleStats {
        engine::DateTime LastDay;
        engine::DateTime CurrentMonth;
        int32_t RewardsTaken = 0;  // in that month

        void Fields(BinaryFields& f);
        void Fields(JsonFields& f);
    };

    class ShopStats {
    public:
        /// One purchase for real money.
        struct PremiumPackageData {
            engine::DateTime timestamp;
            std::string pid;
            std::string transactionId;

            void Fields(BinaryFields& f);
            void Fields(JsonFields& f);
        };

        uint64_t CrystalsSpent = 0;
        OrderedMap<std::string, uint64_t> BuyedPackages;
        std::vector<PremiumPackageData> BuyedPremiumPackages;  // in the order of purchase

        void AddBuyedPackage(const std::string& id) { ++BuyedPackages[id]; }
        void AddPremiumPackage(engine::DateTime timestamp, const std::string& pid,
                               const std::string& transactionId) {
            BuyedPremiumPackages.push_back({timestamp, pid, transactionId});
        }
        bool HasTransactionId(const std::string& transactionId) const;
        int GetPremiumPurchaseCount() const { return static_cast<int>(BuyedPremiumPackages.size()); }
        int GetPremiumPurchaseCount(const std::string& pid) const;
        /// 1970-01-01 when there was none.
        engine::DateTime GetLastPurchaseTime() const;
        engine::DateTime GetLastPurchaseTime(const std::string& pid) const;

        void Fields(BinaryFields& f);
        void Fields(JsonFields& f);
    };

    /// Adverts that were watched for a reward.
    class Ads {
    public:
        uint64_t offline = 0;
        uint64_t chest = 0;

        /// The latest ten, oldest first.
        const std::vector<engine::DateTime>& FreeCrystalViews() const { return freeCrystalViews; }
        void AddFreeCrystalView(engine::DateTime time);
        int GetWatchedAdsCount() const;

        void Fields(BinaryFields& f);
        void Fields(JsonFields& f);

    private:
        std::vector<engine::DateTime> freeCrystalViews;
    };

    class TechsUsed {
    public:
        uint64_t UsedCount() const { return SumOf(usedTechs); }
        uint64_t GetUsedTechCount(const std::string& id) const { return usedTechs.Get(id); }
        void IncUsedTech(const std::string& id, uint64_t count) { usedTechs[id] += count; }

        void Fields(BinaryFields& f);
        void Fields(JsonFields& f);

    private:
        OrderedMap<std::string, uint64_t> usedTechs;
    };

    class Chests {
    public:
        static constexpr const char* kNoChest = "<EMPTY>";

        uint64_t OpenedChests = 0;
        engine::DateTime LastChest;
        NullableText CurrentChestId;  // the flying chest on offer

        void MarkChestTaken(engine::DateTime time);
        /// The zero time when it was never taken.
        engine::DateTime GetChestTimestamp(const std::string& id) const { return timestamps.Get(id); }

        void Fields(BinaryFields& f);
        void Fields(JsonFields& f);

    private:
        OrderedMap<std::string, engine::DateTime> timestamps;
    };

    /// Which savegames from before this database have been migrated into it.
    class Migration {
    public:
        bool IsMigrated(const std::string& id) const;
        void SetMigrated(const std::string& id);

        void Fields(BinaryFields& f);
        void Fields(JsonFields& f);

    private:
        std::vector<std::string> migrated;
    };

    /// When the game asked for a rating, and what the player said. `ui::RatingResult` is an alias.
    struct Rating {
        enum class RatingResult : int32_t { NoAnswer, Yes, No, Rate, Mail };

        engine::DateTime Timestamp;
        int32_t Count = 0;
        RatingResult Answer = RatingResult::NoAnswer;

        void Fields(BinaryFields& f);
        void Fields(JsonFields& f);
    };

    struct Meta {
        std::string InstallVersion;
        std::string ABGroup;
        std::string Name;
        bool DSVGOAccepted = false;  // the privacy consent
        int32_t DSVGOTimestamp = 0;  // Unix seconds; only a restore sets it
        NullableText PlayerTrackingId;
        int32_t installTimestamp = 0;  // Unix seconds; 0 when unknown

        bool HasInstallTimestamp() const { return installTimestamp > 0; }
        engine::DateTime InstallTimestamp() const;  // UTC
        void SetInstallTimestamp(int seconds) { installTimestamp = seconds; }

        void Fields(BinaryFields& f);
        void Fields(JsonFields& f);
    };

    /// Ranks of each achievement: how many were paid out, and the highest that was shown.
    class Achievements {
    public:
        int GetTakenRank(const std::string& id) const { return taken.Get(id); }
        int GetSeenRank(const std::string& id) const { return seen.Get(id); }
        void IncTakenRank(const std::string& id) { ++taken[id]; }
        void SetSeenRank(const std::string& id, int rank) { seen[id] = rank; }

        void Fields(BinaryFields& f);
        void Fields(JsonFields& f);

    private:
        OrderedMap<std::string, int32_t> taken;
        OrderedMap<std::string, int32_t> seen;
    };

    class Events {
    public:
        void SetEventBossDrop(const std::string& eventId, int sector, int amount);
        int GetEventBossDrop(const std::string& eventId, int sector) const;
        int GetEventBossDrop(const std::string& eventId) const;
        void IncTakenReward(const std::string& eventId) { ++eventData[eventId].takenReward; }
        int GetTakenReward(const std::string& eventId) const { return eventData.Get(eventId).takenReward; }

        void Fields(BinaryFields& f);
        void Fields(JsonFields& f);

    private:
        struct EventEntry {
            OrderedMap<int32_t, int32_t> tokenDrops;  // by sector
            int32_t takenReward = 0;

            void Fields(BinaryFields& f);
            void Fields(JsonFields& f);
        };
        OrderedMap<std::string, EventEntry> eventData;
    };

    class WheelOfFortune {
    public:
        struct Entry {
            engine::DateTime lastUsed;  // the local day of the last free spin
            int32_t draws = 0;

            void Fields(BinaryFields& f);
            void Fields(JsonFields& f);
        };

        /// Creates the wheel's entry if it has none. The const overload doesn't.
        Entry& Get(const std::string& id) { return entries[id]; }
        Entry Get(const std::string& id) const { return entries.Get(id); }

        void Fields(BinaryFields& f);

    private:
        friend class Statistics;  // whose JSON contains the entries directly
        OrderedMap<std::string, Entry> entries;
    };

    Progress progress;
    Kills kills;
    Currencies currencies;
    Ship ship;
    Consumables consumables;
    DailyRaffleStats dailyRaffle;
    ShopStats shop;
    Ads ads;
    TechsUsed techsUsed;
    Chests chests;
    Migration migration;
    Rating rating;
    Meta meta;
    Achievements achievements;
    Events events;
    WheelOfFortune wheelOfFortune;
    StatisticsEventProgress eventProgress;
    StatisticsTimers timers;

    void Fields(BinaryFields& f) override;
    void Fields(JsonFields& f) override;
};

}  // namespace velmora::transaction::db
