#pragma once

// A stretch of sectors with its waves and bosses. An offset is a sector's number within the block, from 1.

#include <memory>
#include <vector>

#include "core/config/events/EventConfig.h"
#include "core/config/level/SectorList.h"
#include "core/time/GameTiming.h"
#include "engine/Record.h"
#include "engine/Template.h"

namespace velmora {

/// Templates with a CommandGroup: a wave of enemies, or a boss with all that it does.
using CommandGroups = std::vector<std::shared_ptr<engine::Template>>;

/// Waves that come only at certain times.
struct ConstrainedCommandGroup {
    enum class ConstrainType : int32_t { None, Timed_UTC, Timed_Local, Off, Event };

    ConstrainType Constraint = ConstrainType::None;
    GameDateTime From;
    GameDateTime To;
    std::shared_ptr<EventConfig> Event;
    CommandGroups Groups;

    void Fields(auto& f) { f(FIELDS(Constraint, From, To, Event, Groups)); }
    /// False without a constraint, since these groups are meant for special waves.
    bool IsEnabled() const;
};

struct EnemyBlockEntry {
    SectorRange Range;  // offsets
    CommandGroups Groups;
    ConstrainedCommandGroup ConstrainedGroups;

    void Fields(auto& f) {
        f.Required(FIELDS(Range));
        f(FIELDS(Groups, ConstrainedGroups));
    }
};

struct EnemyBlockList {
    std::vector<EnemyBlockEntry> Entries;

    void Fields(auto& f) { f(FIELDS(Entries)); }
    int32_t HighestSector() const;
    CommandGroups GetGroupsForOffset(int32_t offset) const;
};

struct EnemyBlockBossListEntry {
    std::vector<int32_t> Sectors;  // offsets
    CommandGroups BossGroups;      // any of them may come

    void Fields(auto& f) { f.Required(FIELDS(Sectors, BossGroups)); }
    int32_t HighestSector() const;
    bool HasBoss(int32_t offset) const;
};

struct EnemyBlockBossList {
    std::vector<EnemyBlockBossListEntry> Entries;

    void Fields(auto& f) { f(FIELDS(Entries)); }
    int32_t HighestSector() const;
    bool HasBoss(int32_t offset) const { return !GetBossList(offset).empty(); }
    const CommandGroups& GetBossList(int32_t offset) const;
};

class EnemyBlockConfig : public engine::Record {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(EnemyBlocks));
        f(FIELDS(BossList));
    }
    void Check(std::vector<std::string>& complaints) const override;

    EnemyBlockList EnemyBlocks;
    EnemyBlockBossList BossList;
};

}  // namespace velmora
