#pragma once

// Sessions and the time between them: when a session begins and ends, when the game goes to the background,
// and what was earned while it was away.

#include <string>

#include "actions/Booking.h"
#include "gamedb/TransactionFields.h"

namespace velmora::transaction {

/// The earnings of the time away, as the player took them.
class OfflineReward {
public:
    void SetIdleTime(double seconds, engine::DateTime utcNow) {
        idleTime = PaidTime(seconds);
        takenAt = utcNow;
    }
    void SetCredits(double credits, bool adWatched) {
        this->credits = credits;
        this->adWatched = adWatched;
    }
    void SetDarkMatter(double collectedDarkMatter, double enemiesKilled, double bossesKilled, int sector,
                       int killedEnemiesInSector);
    /// The time didn't really pass, but comes from a time-warp item.
    void SetTimeWarpItem(ConsumableItemType item) {
        timeWarpItem = item;
        isTimeWarp = true;
    }
    void SetScrap(int scrap) { this->scrap = scrap; }
    void SetDiscardHyperDrive(bool discard) { discardHyperDrive = discard; }
    void AddFragments(const std::string& id, int amount) { fragments[id] += amount; }

    void Fields(auto& f) {
        f("cr", credits), f("ad", adWatched), f("dm", collectedDarkMatter), f("kb", bossesKilled);
        f("ke", enemiesKilled), f("se", sector), f("ks", killedEnemiesInSector), f("it", idleTime);
        f("tis", ExactSeconds(takenAt)), f("sc", scrap), f("fr", Pairs(fragments, "id", "c"));
        f("dh", discardHyperDrive), f("tw", isTimeWarp), f("twit", timeWarpItem);
    }

protected:
    /// Less than 0.1 seconds isn't paid.
    static double PaidTime(double seconds) { return seconds < 0.1 ? 0 : seconds; }
    /// The reward never pays for more time than has passed.
    bool IsEarned(const TransactionDB& db) const;
    void Book(TransactionDB& db) const;

    double credits = 0;
    bool adWatched = false;
    double collectedDarkMatter = 0;
    double bossesKilled = 0;
    double enemiesKilled = 0;
    int32_t sector = 0;
    int32_t killedEnemiesInSector = 0;
    double idleTime = 0;
    engine::DateTime takenAt;
    int32_t scrap = 0;
    FragmentCounts fragments;
    bool discardHyperDrive = false;  // for the backend; the idle time ends the boost here
    bool isTimeWarp = false;
    ConsumableItemType timeWarpItem{};
};

class OfflineProgressionTransaction_v2 : public TransactionOf<OfflineProgressionTransaction_v2>,
                                         public OfflineReward {
public:
    bool CheckPreConditions(const TransactionDB& db) const override { return IsEarned(db); }
    void Apply(TransactionDB& db, bool reApply) override;
};

/// Only read from old records: when the clock was set back, the end of the paid time moved back, too.
class OfflineProgressionTransaction : public TransactionOf<OfflineProgressionTransaction>,
                                      public OfflineReward {
public:
    bool CheckPreConditions(const TransactionDB& db) const override { return IsEarned(db); }
    void Apply(TransactionDB& db, bool reApply) override;
};

/// The player was here until now: offline earnings count from here. Booked when the game goes to the
/// background, and each minute in flight.
class SuspendTransaction_v2 : public TransactionOf<SuspendTransaction_v2> {
public:
    explicit SuspendTransaction_v2(engine::DateTime utcNow = {}) : suspendedAt(utcNow) {}

    void Fields(auto& f) { f("tis", suspendedAt); }
    void Apply(TransactionDB& db, bool reApply) override;

private:
    engine::DateTime suspendedAt;
};

/// Only read from old records: when the clock was set back, the end of the paid time moved back, too.
class SuspendTransaction : public TransactionOf<SuspendTransaction> {
public:
    void Fields(auto& f) { f("tis", suspendedAt); }
    void Apply(TransactionDB& db, bool reApply) override;

private:
    engine::DateTime suspendedAt;
};

/// Counts the time played, from the timestamps of these records.
class SessionTransaction : public TransactionOf<SessionTransaction> {
public:
    enum class Type { SessionStart, SessionEnd };

    explicit SessionTransaction(Type type = Type::SessionStart) : type(type) {}
    /// A session that ended earlier: the machine slept since, or the game was in the background.
    SessionTransaction(Type type, engine::DateTime utc) : type(type) { timestamp = utc.ticks; }

    void Fields(BinaryFields& f) { f(type); }
    void Fields(JsonFields& f) { f("ty", type), f.Copy("time", engine::DateTime(timestamp)); }
    void Apply(TransactionDB& db, bool reApply) override;

private:
    Type type;
};

}  // namespace velmora::transaction
