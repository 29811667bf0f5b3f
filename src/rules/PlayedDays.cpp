#include "rules/PlayedDays.h"

#include <iterator>
#include <map>
#include <string>

#include "gamedb/TransactionDBManager.h"
#include "rules/TutorialManager.h"

namespace velmora {

namespace {

/// Each tutorial key with this prefix stores 30 days as bits. Unlike a new kind of transaction, tutorial keys
/// are understood by every backend.
constexpr const char* kKey = "PLAYED_DAYS_";
constexpr int64_t kDaysOfAKey = 30;

int64_t DayOf(engine::DateTime local) { return local.ticks / engine::kTicksPerDay; }

std::map<int32_t, int32_t> StoredDays() {
    return transaction::TransactionDBManager::Instance().TutorialData().NumbersUnder(kKey);
}

}  // namespace

PlayedDays::PlayedDays() {
    for (const auto& [key, bits] : StoredDays())
        for (int64_t day = 0; day < kDaysOfAKey; ++day)
            if (bits >> day & 1) days.insert(key * kDaysOfAKey + day);
}

void PlayedDays::Store() const {
    const std::map<int32_t, int32_t> before = StoredDays();
    std::map<int32_t, int32_t> now;
    for (const auto& [key, bits] : before) now[key] = 0;
    for (const int64_t day : days) now[static_cast<int32_t>(day / kDaysOfAKey)] |= 1 << day % kDaysOfAKey;
    // The latest key first, so that no day is stored twice if the game is killed between two keys.
    for (auto each = now.rbegin(); each != now.rend(); ++each)
        if (const auto found = before.find(each->first);
            found == before.end() || found->second != each->second)
            TutorialManager::Instance().SetTutorialKey(kKey + std::to_string(each->first), each->second);
}

void PlayedDays::Play(engine::DateTime local) {
    const int64_t today = DayOf(local);
    const auto ahead = days.upper_bound(today);
    int64_t free = ahead == days.begin() ? today : *std::prev(ahead) + 1;
    for (; free <= today && !days.empty() && *days.rbegin() > today; ++free) {
        days.erase(std::prev(days.end()));
        days.insert(free);
    }
    days.insert(today);
}

int PlayedDays::CountAfter(engine::DateTime local) const {
    return static_cast<int>(std::distance(days.upper_bound(DayOf(local)), days.end()));
}

}  // namespace velmora
