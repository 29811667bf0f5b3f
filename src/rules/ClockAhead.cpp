#include "rules/ClockAhead.h"

#include "engine/Platform.h"
#include "rules/TutorialManager.h"

namespace velmora {

using engine::DateTime;

/// The day on which it was found is stored with the player's keys, under the time that it is about.
bool WasClockAhead(const std::string& gift, DateTime taken) {
    const DateTime today = engine::TheClock().LocalNow().Date();
    const std::string key = "CLOCK_AHEAD_" + gift + "_" + std::to_string(taken.ticks);
    TutorialManager& keys = TutorialManager::Instance();
    if (!keys.ExistsTutorialKey<DateTime>(key) || keys.GetTutorialKey<DateTime>(key, {}) > today) {
        keys.SetTutorialKey(key, today);
        return false;
    }
    return keys.GetTutorialKey<DateTime>(key, {}) < today;
}

bool IsDailyGiftThere(const std::string& gift, DateTime lastDay) {
    const DateTime today = engine::TheClock().LocalNow().Date();
    return today > lastDay || (today < lastDay && WasClockAhead(gift, lastDay));
}

}  // namespace velmora
