/*
 * Posts the reminders it is given and stores their names and due times in a file, to find out
 * later which one led the player back. A tap reported by the device decides; without one, the
 * stored times are compared with the clock. Store and Load have to agree on the layout: a count,
 * then a name and a time per entry.
 */
#include "rules/NotificationManager.h"

#include "core/UtilDataStream.h"
#include "engine/Log.h"
#include "gamedb/HashedFileUtil.h"

namespace velmora {

using engine::DateTime;
using engine::TimeSpan;

namespace {

const char* const kScheduleFile = "NotificationScheduleData";
constexpr size_t kSmallestTiming = 1 + sizeof(int64_t);  // a null name (1 byte) and its time
// The log text in TryGetLastClickedNotificationName repeats this number.
const TimeSpan kLikelyCause = TimeSpan::FromMinutes(5);

struct Entry {
    std::string name;
    DateTime due;
};

void Store(const std::vector<Entry>& entries) {
    engine::Bytes bytes;
    util::DataStream stream(bytes);
    stream.Write(static_cast<int32_t>(entries.size()));
    for (const Entry& entry : entries) {
        stream.Write(entry.name);
        stream.Write(entry.due);
    }
    // The result is ignored: without the file, only the guess is lost which reminder brought the player back.
    HashedFileUtil::SaveSecure(kScheduleFile, bytes);
}

std::vector<Entry> Load() {
    const auto bytes = HashedFileUtil::LoadSecure(kScheduleFile);
    if (!bytes) return {};
    util::DataStream stream(*bytes);
    std::vector<Entry> entries;
    for (int32_t left = stream.ReadCount(kSmallestTiming); left > 0; --left) {
        std::string name = stream.ReadText();
        entries.push_back({std::move(name), stream.ReadDateTime()});
    }
    // A file that can't be read to its end yields no entries, rather than the part that was read.
    return stream.Failed() ? std::vector<Entry>() : entries;
}

}  // namespace

void NotificationManager::ScheduleNotifications(const std::vector<Notification>& notifications) {
    const DateTime now = engine::TheClock().UtcNow();
    std::vector<Entry> entries;
    for (const Notification& posted : notifications) {
        NotificationUtil::ScheduleNotification(
            {posted.seconds, posted.id, kProductName, posted.title, posted.text, posted.name, posted.style});
        entries.push_back({posted.name, now + TimeSpan::FromSeconds(posted.seconds)});
    }
    // Replaces the stored list, so the due times of an earlier call are forgotten.
    Store(entries);
}

std::optional<std::string> NotificationManager::TryGetLastClickedNotificationName() {
    if (const auto clicked = NotificationUtil::TryGetLastClickedNotificationName()) {
        NotificationUtil::ClearLastClickedNotificationFlag();
        engine::LogInfo("NotificationManager tracked click on " + *clicked);
        return clicked;
    }
    const std::vector<Entry> entries = Load();
    // Emptied before the search, whatever it finds, so the next call can't guess from the same
    // entries.
    Store({});
    const DateTime now = engine::TheClock().UtcNow();
    for (const Entry& entry : entries) {
        // Both ends count: a reminder due at 12:00 fits an opening from 12:00 to 12:05. If several
        // fit, the first in the order of posting wins.
        if (entry.due > now || entry.due < now - kLikelyCause) continue;
        engine::LogInfo("NotificationManager tracked open within 5min on " + entry.name);
        return entry.name;
    }
    return std::nullopt;
}

}  // namespace velmora
