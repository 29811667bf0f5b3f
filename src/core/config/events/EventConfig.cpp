/*
 * Answers when an event takes place, which boss comes next and what its steps give. Two choices
 * run through the code: useWeekBasedTiming picks one of two schedules, and a map, when set, takes
 * precedence over the boss list. Group, sector and points of a boss all come from FindBoss(), so
 * they belong to the same entry. Check() looks at the event itself first and then compares it with
 * the other event records.
 */
#include "core/config/events/EventConfig.h"

#include <algorithm>

#include "core/config/ConfigIndexManager.h"
#include "engine/Log.h"
#include "engine/Platform.h"

namespace velmora {

REGISTER_RECORD(EventConfig);

void EventConfig::Fields(engine::FieldList& f) {
    f.Own(FIELDS(Id));
    f(FIELDS(Enabled, useWeekBasedTiming, Timing, WeekBasedTiming, Token, Rewards, ExtraRewards,
             NotificationButton, NotificationOverlay, localNotification, EventButton, ChestButton,
             ChestScreen, Box3dObject, EventBossScreen, EventXPScreen));
    // The names in the data differ from those of the members here, so they are written out.
    f("EventBossConfig", EventBosses);
    f("EventMapConfig", EventMap);
    f(FIELDS(BossRewards, XPItem, EPDoubler));
}

std::vector<AnyWeakReference> EventConfig::GetWeakReferences() const {
    return {EventButton, ChestButton, ChestScreen, Box3dObject, EventBossScreen, EventXPScreen};
}

bool EventConfig::IsActive() const {
    if (!Enabled) return false;
    // Week-based timing is handed the player's local time, while the other schedule reads the
    // clock by itself.
    return useWeekBasedTiming ? WeekBasedTiming.IsActive(engine::TheClock().LocalNow()) : Timing.IsActive();
}

// Enabled plays no part here or in NotificationTimes(), so only IsActive() tells whether the event
// is switched on.
engine::TimeSpan EventConfig::TimeLeft() const {
    return useWeekBasedTiming ? WeekBasedTiming.Duration(engine::TheClock().LocalNow()) : Timing.TimeLeft();
}

std::vector<engine::DateTime> EventConfig::NotificationTimes() const {
    return useWeekBasedTiming ? WeekBasedTiming.StartTimes() : Timing.StartTimes();
}

std::shared_ptr<LevelBackgroundConfig> EventConfig::GetEventBackground() const {
    // A map without a background gives null; the background of the boss list isn't tried then.
    if (EventMap) return EventMap->Background;
    return EventBosses ? EventBosses->Background : nullptr;
}

EventConfig::Boss EventConfig::FindBoss(int32_t progress) const {
    if (EventMap) {
        // Progress counts from 1 and the map from 0, so progress 1 reads entry 0. Progress 0 or
        // one past the last stop finds no entry and gives an empty Boss with sector 0 and 0
        // points. The boss list below clamps instead and repeats its last boss.
        const EventMapEntry* entry = EventMap->GetEntry(progress - 1);
        return entry ? Boss{entry->BossGroup, entry->BossSector, entry->BossEP} : Boss();
    }
    const EventBossEntry* entry = EventBosses ? EventBosses->GetBossentry(progress) : nullptr;
    return entry ? Boss{entry->BossGroup, entry->Sector, entry->XP} : Boss();
}

WeakCommandGroupReference EventConfig::GetEventBoss(int32_t progress) const {
    if (EventMap) engine::LogInfo("idx is: " + std::to_string(progress - 1));
    return FindBoss(progress).group;
}

const EventReward* EventConfig::GetEventBossReward(int32_t idx) const {
    // An index past the end repeats the last reward; null means that there is no list or that it
    // is empty.
    return BossRewards ? BossRewards->GetNearest(idx) : nullptr;
}

const EventReward* EventConfig::GetReward(int32_t idx) const {
    if (idx < 0) return nullptr;
    const auto index = static_cast<size_t>(idx);
    if (Rewards && index < Rewards->RewardList.size()) return &Rewards->RewardList[index];
    if (!ExtraRewards || ExtraRewards->RewardList.empty()) return nullptr;
    // Seeding with the index makes the draw repeatable without storing it. With 10 regular steps,
    // index 12 seeds with 12, not with its distance from the end, so adding regular steps doesn't
    // change what index 12 draws as long as it stays beyond them.
    engine::Random random(index);  // the same step always gives the same reward
    // GetNearest() clamps, so even a draw equal to the size would stay within the list.
    return ExtraRewards->GetNearest(random.Int(0, static_cast<int>(ExtraRewards->RewardList.size())));
}

void EventConfig::Check(std::vector<std::string>& complaints) const {
    if (!BossRewards) complaints.push_back("the event has no \"BossRewards\"");
    // A step without rewards fails this test too, because front() needs at least one entry.
    const auto isItem = [](const EventReward& step) {
        return !step.Rewards.empty() && step.Rewards.front().Type == EventRewardType::Items;
    };
    if (BossRewards && !std::ranges::all_of(BossRewards->RewardList, isItem))
        complaints.push_back("of each boss reward only the first entry is given, and it must be an item");
    if (!EventMap && !EventBosses) complaints.push_back("the event has neither a map nor bosses");
    // Only the schedule in use is tested; the other may hold anything.
    if (!(useWeekBasedTiming ? WeekBasedTiming.DoSanityCheck() : Timing.DoSanityCheck()))
        complaints.push_back("the event can't take place at such a time");
    // HasNotification() doesn't look at Enabled, so the reminder could still trigger.
    if (localNotification && !Enabled)
        complaints.push_back("a reminder comes for an event that is switched off");
    const auto isUtc = [](const ComplexTiming& timing) { return timing.TimeZone == TimeZones::UTC; };
    if (localNotification && !useWeekBasedTiming && std::ranges::any_of(Timing.timings, isUtc))
        complaints.push_back("a reminder comes by the player's own clock, so no window can be in UTC");
    for (const auto& other : ConfigIndexManager::LoadAll<EventConfig>()) {
        // The loaded records include this one, which is recognised by its path.
        if (other->Path() == Path()) continue;
        const std::string name = "\"" + other->Path() + "\"";
        // Weeks clash only when both events are enabled and week-based. The item checks below also
        // cover disabled events, since leftover items outlast the event they came from.
        if (Enabled && other->Enabled && useWeekBasedTiming && other->useWeekBasedTiming &&
            WeekBasedTiming.Meets(other->WeekBasedTiming))
            complaints.push_back(name + " takes place in the same weeks");
        if (Token != ConsumableItemType::None && Token == other->Token)
            complaints.push_back(
                name + " has the same \"Token\": what is left of one event opens the other's chest");
        if (XPItem != ConsumableItemType::None && XPItem == other->XPItem)
            complaints.push_back(name + " has the same \"XPItem\"");
    }
}

}  // namespace velmora
