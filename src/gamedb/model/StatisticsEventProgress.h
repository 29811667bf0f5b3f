#pragma once

// How far the player has come in each event: the step of its ladder of bosses, the damage that the current
// boss has already taken, and the rewards.
//
// Reading the progress of a new event creates its entry, at step 1, unless the statistics are const.

#include <string>
#include <vector>

#include "core/OrderedMap.h"
#include "engine/Time.h"

namespace velmora::transaction::db {

class BinaryFields;
class JsonFields;

class StatisticsEventProgress {
public:
    int getEventProgress(const std::string& id) const;
    int getEventProgress(const std::string& id) { return Asked(id).getEventProgress(id); }
    void IncEventProgress(const std::string& id) { ++Entry(id).currentProgress; }

    void SetBossDamage(const std::string& id, double damage) { Entry(id).bossDamage = damage; }
    double GetBossDamage(const std::string& id) const { return lookup.Get(id).bossDamage; }
    double GetBossDamage(const std::string& id) { return Asked(id).GetBossDamage(id); }

    int GetTakenBossRewardIdx(const std::string& id) const { return lookup.Get(id).takenBossReward; }
    int GetTakenBossRewardIdx(const std::string& id) { return Asked(id).GetTakenBossRewardIdx(id); }
    void IncTakenBossReward(const std::string& id, int val) { Entry(id).takenBossReward += val; }

    void SetLastFight(const std::string& id, engine::DateTime time);
    engine::DateTime GetLastFight(const std::string& id) const;
    engine::DateTime GetLastFight(const std::string& id) { return Asked(id).GetLastFight(id); }

    engine::DateTime GetLastReset(const std::string& id) const;
    engine::DateTime GetLastReset(const std::string& id) { return Asked(id).GetLastReset(id); }
    /// True once per calendar day.
    bool CanResetProgress(const std::string& id, engine::DateTime time) const;
    bool CanResetProgress(const std::string& id, engine::DateTime time) {
        return Asked(id).CanResetProgress(id, time);
    }
    /// Negative once it has passed.
    engine::TimeSpan TimeToNextProgressReset(const std::string& id, engine::DateTime time) const;
    engine::TimeSpan TimeToNextProgressReset(const std::string& id, engine::DateTime time) {
        return Asked(id).TimeToNextProgressReset(id, time);
    }
    void ResetProgress(const std::string& id, engine::DateTime time);

    std::vector<std::string> KnownEvents() const;
    bool HasEventProgress() const { return !lookup.Empty(); }

    void Fields(BinaryFields& f);
    void Fields(JsonFields& f);

private:
    struct EventProgressEntry {
        std::string id;
        int32_t currentProgress = 0;
        int32_t lastReset = 0;  // Unix seconds
        int32_t resetCounter = 0;
        double bossDamage = 0;
        int32_t takenBossReward = 0;  // the index of the next reward
        int32_t lastFight = 0;        // Unix seconds

        void Fields(BinaryFields& f);
        void Fields(JsonFields& f);
    };
    EventProgressEntry& Entry(const std::string& id);
    const StatisticsEventProgress& Asked(const std::string& id) { return Entry(id), *this; }

    OrderedMap<std::string, EventProgressEntry> lookup;
};

}  // namespace velmora::transaction::db
