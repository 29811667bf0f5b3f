#pragma once

// Countdowns that go on while the game is closed, one for each category of research.
//
// Reading a category that has no entry creates an empty one, unless the statistics are const.

#include <string>

#include "core/OrderedMap.h"
#include "engine/Time.h"

namespace velmora::transaction::db {

class BinaryFields;
class JsonFields;

class StatisticsTimers {
public:
    /// The id is that of the entry which is being researched. The duration is in seconds.
    void SetTime(const std::string& category, const std::string& id, engine::DateTime start, float duration);
    /// Shortens the countdown.
    void AddExtra(const std::string& category, float seconds) { Entry(category).extra += seconds; }
    void ClearEntry(const std::string& category) { Entry(category).duration = 0; }

    /// Also true when the time is over, until the entry is cleared.
    bool HasEntry(const std::string& category) const {
        const TimerEntry* entry = lookup.Find(category);
        return entry && entry->duration > 0;
    }
    bool HasEntry(const std::string& category) { return Asked(category).HasEntry(category); }
    engine::DateTime GetStartTime(const std::string& category) const;
    engine::DateTime GetStartTime(const std::string& category) {
        return Asked(category).GetStartTime(category);
    }
    std::string GetId(const std::string& category) const { return lookup.Get(category).id; }
    std::string GetId(const std::string& category) { return Asked(category).GetId(category); }
    engine::TimeSpan GetDuration(const std::string& category) const;
    engine::TimeSpan GetDuration(const std::string& category) {
        return Asked(category).GetDuration(category);
    }
    /// Never negative.
    engine::TimeSpan GetTimeLeft(const std::string& category, engine::DateTime time) const;
    engine::TimeSpan GetTimeLeft(const std::string& category, engine::DateTime time) {
        return Asked(category).GetTimeLeft(category, time);
    }

    void Fields(BinaryFields& f);
    void Fields(JsonFields& f);

private:
    struct TimerEntry {
        std::string category;
        std::string id;
        int32_t ts = 0;  // Unix seconds
        float duration = 0;
        float extra = 0;

        void Fields(BinaryFields& f);
        void Fields(JsonFields& f);
    };
    TimerEntry& Entry(const std::string& category);
    const StatisticsTimers& Asked(const std::string& category) { return Entry(category), *this; }

    OrderedMap<std::string, TimerEntry> lookup;
};

}  // namespace velmora::transaction::db
