#pragma once

// The map of an event: bosses and reward boxes on one path.

#include "core/config/events/EventBossConfig.h"
#include "core/config/events/EventRewardListConfig.h"

namespace velmora {

enum class EventMapEntryTypes : int32_t { Boss, RewardBox };

struct EventMapEntry {
    EventMapEntryTypes Type = EventMapEntryTypes::Boss;
    LocalizableTextProperty Name;
    int32_t BossSector = 0;  // it is as strong as the boss of that sector
    int32_t BossEP = 0;      // event points for destroying it
    WeakCommandGroupReference BossGroup;
    std::shared_ptr<engine::Sprite> Picture;  // of the boss
    std::vector<EventRewardEntry> Rewards;    // in the box

    void Fields(auto& f) {
        f.Required(FIELDS(Type));
        f(FIELDS(Name, BossSector, BossEP, BossGroup, Picture, Rewards));
    }
};

class EventMapConfig : public engine::Record, public IHasWeakReference {
public:
    void Fields(engine::FieldList& f);
    void Check(std::vector<std::string>& complaints) const override;
    std::vector<AnyWeakReference> GetWeakReferences() const override;

    /// None outside of the map.
    const EventMapEntry* GetEntry(int32_t idx) const;
    const EventReward* GetBossReward(int32_t idx) const {
        return Rewards ? Rewards->GetNearest(idx) : nullptr;
    }

    EnergyTypes EnergyType = EnergyTypes::EventEnergy;
    int32_t EnergyAmount = 0;  // for one fight
    std::shared_ptr<LevelBackgroundConfig> Background;
    std::shared_ptr<EventRewardListConfig> Rewards;
    std::vector<EventMapEntry> MapStructure;
};

}  // namespace velmora
