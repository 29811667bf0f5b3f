#pragma once

// A list of the bosses that designers plan for each sector. Only the content check reads it: the game takes
// its bosses from EnemyBlockConfig.

#include "core/ItemTypes.h"
#include "core/assets/WeakReference.h"
#include "engine/Record.h"

namespace velmora {

class PlayerShipAbilityConfig;

class SectorBossConfig : public engine::Record {
public:
    struct SectorBossEntry {
        int32_t Sector = 0;
        WeakCommandGroupReference BossReference;

        void Fields(auto& f) {
            f.Required(FIELDS(Sector));
            f(FIELDS(BossReference));
        }
    };
    /// Rewards for defeating a boss. Not used: the level calculates its rewards itself.
    enum class BossRewardType : int32_t { Credits, UnlockAbility, Item };
    struct BossReward {
        BossRewardType RewardType{};
        double Amount = 0;
        std::shared_ptr<PlayerShipAbilityConfig> Ability;
        ConsumableItemType Item = ConsumableItemType::None;
    };
    void Fields(engine::FieldList& f) { f.Required(FIELDS(bosses)); }
    /// There may be only one such list, with one boss for each of its sectors.
    void Check(std::vector<std::string>& complaints) const override;

    std::vector<SectorBossEntry> bosses;
};

}  // namespace velmora
