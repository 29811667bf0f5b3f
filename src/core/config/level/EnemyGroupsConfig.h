#pragma once

// The player's way through the sectors: first the blocks that come once, one after another, then the
// repeatable ones in turn, for ever.

#include "core/conditions/GameConditionList.h"
#include "core/config/level/EnemyBlockConfig.h"

namespace velmora {

class EnemyGroupsConfig : public engine::Record {
public:
    struct Entry {
        bool Repeatable = false;
        std::shared_ptr<EnemyBlockConfig> EnemyBlock;

        void Fields(auto& f) {
            f(FIELDS(Repeatable));
            f.Required(FIELDS(EnemyBlock));
        }
        int32_t Length() const { return EnemyBlock ? EnemyBlock->EnemyBlocks.HighestSector() : 0; }
    };
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(EnemyBlocks));
        f(FIELDS(Conditions));
    }
    void Check(std::vector<std::string>& complaints) const override;

    /// A random one of the waves for that sector; null when there is none.
    std::shared_ptr<engine::Template> GetEnemyGroup(int32_t sector) const;
    bool HasBoss(int32_t sector) const { return !GetBoss(sector).empty(); }
    /// The bosses of that sector, any of which may come.
    const CommandGroups& GetBoss(int32_t sector) const;

    GameConditionList Conditions;  // the first configuration whose conditions hold is played
    std::vector<Entry> EnemyBlocks;

private:
    struct Place {
        const EnemyBlockConfig* block = nullptr;  // null when no block reaches that sector
        int32_t offset = -1;
    };
    Place getBlockAndOffset(int32_t sector) const;
};

}  // namespace velmora
