/*
 * Stores one countdown per category as a start, a duration and the seconds cut from it, and works
 * out the remaining time on request, so nothing has to tick. SetTime starts a countdown, and a
 * duration of 0 marks a cleared one. The map key and the category inside the entry must agree,
 * which Entry and both Fields methods ensure.
 */
#include "gamedb/model/StatisticsTimers.h"

#include <algorithm>

#include "core/DateTimeUtil.h"
#include "gamedb/RecordFields.h"

using engine::DateTime;
using engine::TimeSpan;

namespace velmora::transaction::db {

StatisticsTimers::TimerEntry& StatisticsTimers::Entry(const std::string& category) {
    TimerEntry& entry = lookup[category];
    entry.category = category;
    return entry;
}

void StatisticsTimers::SetTime(const std::string& category, const std::string& id, DateTime start,
                               float duration) {
    // Replaces the whole entry, so seconds that AddExtra gave the previous countdown don't carry
    // over.
    Entry(category) = {category, id, util::DateTimeUtil::ToUnixtime(start), duration, 0};
}

DateTime StatisticsTimers::GetStartTime(const std::string& category) const {
    return util::DateTimeUtil::FromUnixtime(lookup.Get(category).ts);
}

TimeSpan StatisticsTimers::GetDuration(const std::string& category) const {
    return TimeSpan::FromSeconds(lookup.Get(category).duration);
}

TimeSpan StatisticsTimers::GetTimeLeft(const std::string& category, DateTime time) const {
    const TimerEntry entry = lookup.Get(category);
    const DateTime end = util::DateTimeUtil::FromUnixtime(entry.ts) + TimeSpan::FromSeconds(entry.duration) -
                         TimeSpan::FromSeconds(entry.extra);
    // With duration 3600 and extra 600, 2000 seconds are left 1000 seconds after the start, and
    // zero from 3000 on.
    return std::max(end - time, TimeSpan());
}

void StatisticsTimers::TimerEntry::Fields(BinaryFields& f) {
    f.Version(1);
    f(category, id, ts, duration, extra);
}

void StatisticsTimers::TimerEntry::Fields(JsonFields& f) {
    f("category", category), f("id", id), f("ts", ts), f("duration", duration), f("extra", extra);
}

void StatisticsTimers::Fields(BinaryFields& f) {
    f.Version(1);
    // The binary form is a list of entries without keys, since each entry contains its category.
    std::vector<TimerEntry> entries;
    for (const auto& [category, entry] : lookup) entries.push_back(entry);
    f(entries);
    // Writing ends here, since only a read may rebuild the map.
    if (!f.IsReading()) return;
    lookup.Clear();
    for (const TimerEntry& entry : entries) {
        // Two entries for one category make the read fail, as the map can hold only one.
        if (lookup.Has(entry.category)) f.Fail();
        lookup[entry.category] = entry;
    }
}

void StatisticsTimers::Fields(JsonFields& f) {
    f("data", lookup);
    for (auto& [category, entry] : lookup) entry.category = category;
}

}  // namespace velmora::transaction::db
