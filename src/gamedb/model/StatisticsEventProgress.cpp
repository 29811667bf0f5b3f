/*
 * Keeps one entry per event id for its step, boss damage, rewards and reset times. Methods that
 * change an entry go through Entry, which creates a missing one, while the const readers fall back
 * to defaults and store nothing. Times are held as Unix seconds and converted on the way in and
 * out. The binary Fields also reads older layouts.
 */
#include "gamedb/model/StatisticsEventProgress.h"

#include <algorithm>

#include "core/DateTimeUtil.h"
#include "gamedb/RecordFields.h"

using engine::DateTime;
using engine::TimeSpan;
namespace DateTimeUtil = velmora::util::DateTimeUtil;

namespace velmora::transaction::db {

StatisticsEventProgress::EventProgressEntry& StatisticsEventProgress::Entry(const std::string& id) {
    if (!lookup.Has(id)) lookup[id] = {.id = id, .currentProgress = 1};
    return lookup[id];
}

int StatisticsEventProgress::getEventProgress(const std::string& id) const {
    // An unknown event yields a default entry with step 0, raised here to the step 1 that Entry
    // gives new ones.
    return std::max(lookup.Get(id).currentProgress, 1);
}

void StatisticsEventProgress::SetLastFight(const std::string& id, DateTime time) {
    Entry(id).lastFight = DateTimeUtil::ToUnixtime(time);
}

DateTime StatisticsEventProgress::GetLastFight(const std::string& id) const {
    return DateTimeUtil::FromUnixtime(lookup.Get(id).lastFight);
}

DateTime StatisticsEventProgress::GetLastReset(const std::string& id) const {
    return DateTimeUtil::FromUnixtime(lookup.Get(id).lastReset);
}

bool StatisticsEventProgress::CanResetProgress(const std::string& id, DateTime time) const {
    // Compares with the start of the day: after a reset at 14:00 on Monday this is false at 20:00
    // and true from 00:00 on Tuesday.
    return lookup.Get(id).lastReset < DateTimeUtil::ToUnixtime(DateTimeUtil::GetDayDateTime(time));
}

TimeSpan StatisticsEventProgress::TimeToNextProgressReset(const std::string& id, DateTime time) const {
    return GetLastReset(id) + TimeSpan::FromDays(1) - time;
}

void StatisticsEventProgress::ResetProgress(const std::string& id, DateTime time) {
    EventProgressEntry& entry = Entry(id);
    entry.currentProgress = 1;
    entry.bossDamage = 0;
    ++entry.resetCounter;
    // Never moves backwards, so a reset with an earlier time can't reopen a day that was already
    // used.
    entry.lastReset = std::max(entry.lastReset, DateTimeUtil::ToUnixtime(time));
}

std::vector<std::string> StatisticsEventProgress::KnownEvents() const {
    std::vector<std::string> ids;
    for (const auto& [id, entry] : lookup) ids.push_back(id);
    return ids;
}

void StatisticsEventProgress::EventProgressEntry::Fields(BinaryFields& f) {
    f.Version(1);
    f(id, currentProgress, lastReset, resetCounter, bossDamage, takenBossReward, lastFight);
}

void StatisticsEventProgress::EventProgressEntry::Fields(JsonFields& f) {
    f("id", id), f("currentProgress", currentProgress), f("lastReset", lastReset);
    f("resetCounter", resetCounter), f("bossDamage", bossDamage), f("takenBossReward", takenBossReward);
    f("lastFight", lastFight);
}

void StatisticsEventProgress::Fields(BinaryFields& f) {
    const int version = f.Version(4);
    if (version >= 4) return f(lookup);

    // Before version 4, an entry has no version of its own, and no key beside its id.
    lookup.Clear();
    // A failure ends the loop, whether from a damaged count or from a repeated id below.
    for (int32_t left = f.Count(0); left > 0 && !f.Failed(); --left) {
        EventProgressEntry entry;
        f(entry.id, entry.currentProgress, entry.lastReset, entry.resetCounter);
        // Fields that the stored version lacks keep their defaults, so version 1 gives bossDamage
        // 0.
        if (version >= 2) f(entry.bossDamage);
        if (version >= 3) f(entry.takenBossReward);
        if (lookup.Has(entry.id)) f.Fail();
        lookup[entry.id] = entry;
    }
}

void StatisticsEventProgress::Fields(JsonFields& f) {
    f("data", lookup);
    // The key wins over whatever id the JSON entry contains.
    for (auto& [id, entry] : lookup) entry.id = id;
}

}  // namespace velmora::transaction::db
