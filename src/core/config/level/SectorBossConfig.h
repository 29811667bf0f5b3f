#pragma once

// Which boss an author wants to see at the end of which sector. The fight takes its bosses from the stretches
// of sectors (EnemyBlockConfig); the content check keeps this list in order.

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

        void Fields(auto& f) { f.Required("Sector", Sector), f("BossReference", BossReference); }
    };
    /// What a boss could leave. The level counts its rewards by itself.
    enum class BossRewardType : int32_t { Credits, UnlockAbility, Item };
    struct BossReward {
        BossRewardType RewardType{};
        double Amount = 0;
        std::shared_ptr<PlayerShipAbilityConfig> Ability;
        ConsumableItemType Item = ConsumableItemType::None;
    };
    void Fields(engine::FieldList& f) { f.Required("bosses", bosses); }
    /// There may be one such list, with one boss for each of its sectors.
    void Check(std::vector<std::string>& complaints) const override;

    std::vector<SectorBossEntry> bosses;
};

}  // namespace velmora
