#pragma once

// The course of a sector: enemies destroyed, the sector completed, the boss fight lost, and the jump that
// starts the sectors anew in the next dimension.
//
// Temporary boosts run down with the time played, not with the clock. These records store it, as the seconds
// played since the last record that did.

#include <string>

#include "actions/Booking.h"
#include "gamedb/TransactionFields.h"

namespace velmora::transaction {

/// Enemies destroyed by the player, or counted as destroyed by hyper drive and bounty rush.
class KillLevelEnemyTransaction : public MergingTransactionOf<KillLevelEnemyTransaction> {
public:
    enum class Context { Default, HyperDrive, BountyRush };

    KillLevelEnemyTransaction() = default;
    KillLevelEnemyTransaction(double amountCredits, bool withEvent)
        : amountCredits(amountCredits), withEvent(withEvent) {}
    KillLevelEnemyTransaction(int enemies, double amountCredits, Context context, bool withEvent)
        : amountCredits(amountCredits), enemies(enemies), context(context), withEvent(withEvent) {}
    void SetTimeElapsed(double seconds) { timeElpased = seconds; }

    void Fields(auto& f) {
        f("cr", amountCredits), f("en", enemies), f("c", AsByte(context)), f("dbi", dbInc);
        f("te", timeElpased);
    }
    bool Agrees(const KillLevelEnemyTransaction& other) const { return context == other.context; }
    void Add(const KillLevelEnemyTransaction& other);
    void Apply(TransactionDB& db, bool reApply) override;

private:
    double amountCredits = 0;
    int32_t enemies = 1;
    Context context = Context::Default;
    double timeElpased = 0;
    bool withEvent = false;
};

/// The reward of a completed sector, with the fields of both versions of the record.
class SectorReward {
public:
    void SetBoss(bool hasBoss) { this->hasBoss = hasBoss; }
    void SetCredits(double credits) { this->credits = credits; }
    void SetCollectedDarkMatter(double darkMatter) { this->darkMatter = darkMatter; }
    void AddShipPart(const std::string& id, int amount) { shipParts[id] += amount; }
    void AssignTech(int slot, const std::string& id) { assignedTech[slot] = id; }

protected:
    void Book(TransactionDB& db) const;

    double credits = 0;
    double darkMatter = 0;
    FragmentCounts shipParts;
    int32_t scrap = 0;
    ItemCounts items;
    OrderedMap<int32_t, std::string> assignedTech;
    OrderedMap<std::string, int32_t> tokenDrops;
    bool hasBoss = false;
};

class CompleteSectorTransaction_v2 : public TransactionOf<CompleteSectorTransaction_v2>, public SectorReward {
public:
    void AddItem(ConsumableItemType item, int amount) { items[item] += amount; }
    void AddTokenDrop(const std::string& eventId, int amount) { tokenDrops[eventId] += amount; }

    void Fields(auto& f) {
        f("cr", credits), f("dm", darkMatter), f("sp", Pairs(shipParts, "p", "c")), f("it", items);
        f("te", assignedTech), f("td", tokenDrops), f("bo", hasBoss);
    }
    void Apply(TransactionDB& db, bool) override { Book(db); }
};

/// Only read from old records: this version had scrap, but no other items.
class CompleteSectorTransaction : public TransactionOf<CompleteSectorTransaction>, public SectorReward {
public:
    void SetScrap(int scrap) { this->scrap = scrap; }

    void Fields(auto& f) {
        f("cr", credits), f("dm", darkMatter), f("sp", Pairs(shipParts, "p", "c")), f("sc", scrap);
        f("te", assignedTech), f("bo", hasBoss);
    }
    void Apply(TransactionDB& db, bool) override { Book(db); }
};

/// The boss won or got away: hyper drive and bounty rushes are lost.
class BossFailedTransaction : public TransactionOf<BossFailedTransaction> {
public:
    explicit BossFailedTransaction(double timeElapsed = 0, bool withEvents = false)
        : timeElapsed(timeElapsed), withEvents(withEvents) {}

    void Fields(auto& f) { f("te", timeElapsed); }
    void Apply(TransactionDB& db, bool reApply) override;

private:
    double timeElapsed;
    bool withEvents;
};

/// Back to the first sector, with the collected dark matter paid out.
class DimensionJumpTransaction : public TransactionOf<DimensionJumpTransaction> {
public:
    DimensionJumpTransaction() = default;
    /// The first three say what the player saw; refused when dimension or dark matter has changed.
    DimensionJumpTransaction(int dimension, int sector, double darkMatter, double factor)
        : dimension(dimension), sector(sector), darkMatter(darkMatter), factor(factor) {}
    void AddItems(ConsumableItemType item, int amount) { items[item] += amount; }

    void Fields(auto& f) {
        f("di", dimension), f("se", sector), f("dm", darkMatter), f("fa", factor);
        f("it", Pairs(items, "it", "co"));
    }
    bool CheckPreConditions(const TransactionDB& db) const override;
    void Apply(TransactionDB& db, bool reApply) override;

private:
    int32_t dimension = 0;
    int32_t sector = 0;
    double darkMatter = 0;
    double factor = 0;
    ItemCounts items;
};

}  // namespace velmora::transaction
