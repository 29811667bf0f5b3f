/*
 * Reads the boss list of an event, collects the weak references of its bosses and picks the boss
 * for a given progress. An empty list is reported by Check(), yet the lookup still copes with it.
 */
#include "core/config/events/EventBossConfig.h"

#include <algorithm>

#include "core/config/level/LevelBackgroundConfig.h"

namespace velmora {

REGISTER_RECORD(EventBossConfig);

void EventBossConfig::Fields(engine::FieldList& f) {
    f.Required(FIELDS(Bosses));
    f(FIELDS(Background));
}

std::vector<AnyWeakReference> EventBossConfig::GetWeakReferences() const {
    std::vector<AnyWeakReference> references;
    for (const EventBossEntry& boss : Bosses) {
        references.push_back(boss.BossGroup);
        references.push_back(boss.BossImage);
    }
    return references;
}

const EventBossEntry* EventBossConfig::GetBossentry(int32_t progress) const {
    // This must come before the clamp, whose upper bound would otherwise be 0 and lie below its
    // lower bound of 1.
    if (Bosses.empty()) return nullptr;
    const int32_t count = static_cast<int32_t>(Bosses.size());
    // With three bosses, progress 0 and 1 give index 0, and progress 5 gives index 2.
    return &Bosses[static_cast<size_t>(std::clamp(progress, 1, count) - 1)];
}

void EventBossConfig::Check(std::vector<std::string>& complaints) const {
    if (Bosses.empty()) complaints.push_back("the event has no boss");
}

}  // namespace velmora
