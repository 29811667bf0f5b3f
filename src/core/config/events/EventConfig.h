#pragma once

// An event that comes for some days: its bosses, what they give, and what its tokens buy.

#include "core/HasUUID.h"
#include "core/config/events/EventMapConfig.h"
#include "core/config/events/LocalNotificationConfig.h"
#include "core/time/GameTiming.h"
#include "core/time/WeekBasedTiming.h"

namespace velmora {

namespace transaction::db {
class Statistics;
}

class EventConfig : public engine::Record, public HasUUID, public IHasWeakReference {
public:
    void Fields(engine::FieldList& f);
    void Check(std::vector<std::string>& complaints) const override;
    const std::string& GetUUID() const override { return Id; }
    /// Its buttons, screens and box, without those of its notification.
    std::vector<AnyWeakReference> GetWeakReferences() const override;

    bool IsActive() const;
    bool CanBeActive() const { return IsActive(); }
    engine::TimeSpan TimeLeft() const;

    bool HasNotification() const { return localNotification && localNotification->CanTrigger(); }
    std::vector<engine::DateTime> NotificationTimes() const;
    const std::shared_ptr<LocalNotificationConfig>& NotificationConfig() const { return localNotification; }

    EnergyTypes EnergyType() const { return EventMap ? EventMap->EnergyType : EnergyTypes::EventEnergy; }
    int32_t EnergyAmount() const { return EventMap ? EventMap->EnergyAmount : 10; }
    std::shared_ptr<LevelBackgroundConfig> GetEventBackground() const;

    // The player's progress counts from 1. A map has no bosses after its end.
    WeakCommandGroupReference GetEventBoss(int32_t progress) const;
    int32_t GetEventBossSector(int32_t progress) const { return FindBoss(progress).sector; }
    int32_t getBossEP(int32_t progress) const { return FindBoss(progress).points; }

    /// How many steps of the boss rewards the player has taken. Implemented in src/rules.
    int32_t GetEventBossRewardIdx(const transaction::db::Statistics& statistics) const;
    const EventReward* GetEventBossReward(int32_t idx) const;
    /// What the tokens buy. After the last step, the index alone decides which of the extra rewards it gives.
    const EventReward* GetReward(int32_t idx) const;

    std::string Id;
    bool Enabled = false;
    bool useWeekBasedTiming = false;
    GameTiming Timing;
    velmora::WeekBasedTiming WeekBasedTiming;
    ConsumableItemType Token = ConsumableItemType::None;
    std::shared_ptr<EventRewardListConfig> Rewards;
    std::shared_ptr<EventRewardListConfig> ExtraRewards;
    WeakPrefetchableReference NotificationButton;
    WeakPrefetchableReference NotificationOverlay;
    WeakPrefetchableReference EventButton;
    WeakPrefetchableReference ChestButton;
    WeakPrefetchableReference ChestScreen;
    WeakPrefetchableReference Box3dObject;
    WeakPrefetchableReference EventBossScreen;
    WeakPrefetchableReference EventXPScreen;
    std::shared_ptr<EventBossConfig> EventBosses;
    std::shared_ptr<EventMapConfig> EventMap;  // used instead of EventBosses when there is one
    std::shared_ptr<EventRewardListConfig> BossRewards;
    ConsumableItemType XPItem = ConsumableItemType::None;
    ConsumableItemType EPDoubler = ConsumableItemType::None;

private:
    struct Boss {
        WeakCommandGroupReference group;
        int32_t sector = 0;
        int32_t points = 0;
    };
    Boss FindBoss(int32_t progress) const;

    std::shared_ptr<LocalNotificationConfig> localNotification;
};

}  // namespace velmora
