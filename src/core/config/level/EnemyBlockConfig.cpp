/*
 * Tells which enemy groups and bosses come at an offset within a block of sectors, where offsets
 * count from 1. Groups of all entries that cover the offset are added together, whereas for bosses
 * the first entry that names it wins. Constrained groups join only while their event or time
 * window is open. Check() looks for gaps, bosses beyond the end and entries that aren't command
 * groups.
 */
#include "core/config/level/EnemyBlockConfig.h"

#include <set>

#include "core/config/ContentCheck.h"
#include "engine/Platform.h"

namespace velmora {

REGISTER_RECORD(EnemyBlockConfig);

bool ConstrainedCommandGroup::IsEnabled() const {
    switch (Constraint) {
        // Without a constraint the group is off, not permanently on; enemies that should come at
        // any time belong in the plain Groups.
        case ConstrainType::None:
        case ConstrainType::Off:
            return false;
        case ConstrainType::Event:
            return Event && Event->IsActive();
        case ConstrainType::Timed_UTC:
        case ConstrainType::Timed_Local:
            break;
    }
    const engine::Clock& clock = engine::TheClock();
    const auto now = Constraint == ConstrainType::Timed_Local ? clock.LocalNow() : clock.UtcNow();
    // Both ends are excluded, so the group isn't enabled at the exact moment of From or To.
    return From.GetDateTime() < now && now < To.GetDateTime();
}

int32_t EnemyBlockList::HighestSector() const {
    // An empty list gives 0, which Check() takes as the length of the block.
    int32_t highest = 0;
    for (const EnemyBlockEntry& entry : Entries) highest = std::max(highest, entry.Range.To);
    return highest;
}

CommandGroups EnemyBlockList::GetGroupsForOffset(int32_t offset) const {
    CommandGroups groups;
    const auto add = [&](const CommandGroups& more) {
        groups.insert(groups.end(), more.begin(), more.end());
    };
    // Overlapping ranges add up, and a group named twice is in the result twice. With ranges 1 to
    // 5 and 3 to 8, offset 4 gets the groups of both entries and offset 7 only those of the
    // second.
    for (const EnemyBlockEntry& entry : Entries) {
        if (!entry.Range.Contains(offset)) continue;
        add(entry.Groups);
        if (entry.ConstrainedGroups.IsEnabled()) add(entry.ConstrainedGroups.Groups);
    }
    return groups;
}

int32_t EnemyBlockBossListEntry::HighestSector() const {
    // max_element returns the end of an empty list, which must not be dereferenced, hence the
    // test.
    return Sectors.empty() ? 0 : *std::max_element(Sectors.begin(), Sectors.end());
}

bool EnemyBlockBossListEntry::HasBoss(int32_t offset) const {
    return std::find(Sectors.begin(), Sectors.end(), offset) != Sectors.end();
}

int32_t EnemyBlockBossList::HighestSector() const {
    int32_t highest = 0;
    for (const EnemyBlockBossListEntry& entry : Entries) highest = std::max(highest, entry.HighestSector());
    return highest;
}

const CommandGroups& EnemyBlockBossList::GetBossList(int32_t offset) const {
    // Static, so that the returned reference stays valid when no entry names the offset. Otherwise
    // the reference points into this list and lasts no longer than its entry.
    static const CommandGroups none;
    for (const EnemyBlockBossListEntry& entry : Entries)
        if (entry.HasBoss(offset)) return entry.BossGroups;
    return none;
}

void EnemyBlockConfig::Check(std::vector<std::string>& complaints) const {
    // The block is as long as its furthest range; bosses don't extend it.
    const int32_t length = EnemyBlocks.HighestSector();
    if (BossList.HighestSector() > length)
        complaints.push_back("a boss waits at " + std::to_string(BossList.HighestSector()) +
                             ", but the block ends at " + std::to_string(length));

    // A gap between the entries can only begin at the start or right after the end of an entry.
    std::set<int32_t> starts = {1};
    for (const EnemyBlockEntry& entry : EnemyBlocks.Entries) {
        const SectorRange& range = entry.Range;
        if (range.To < range.From) complaints.push_back("a range can't go from " + range.Text());
        if (entry.Groups.empty() && entry.ConstrainedGroups.Groups.empty())
            complaints.push_back("no enemies for " + range.Text());
        // With ranges 1 to 5 and 8 to 10 the length is 10, and the starts are 1 and 6. Offset 6 is
        // in no range, so the gap is reported once, from 6 on. The end at 10 adds no start,
        // because nothing has to follow it. With no entries at all, the start at 1 still gives a
        // complaint.
        if (range.To < length) starts.insert(range.To + 1);
    }
    for (const int32_t offset : starts) {
        const bool isCovered =
            std::any_of(EnemyBlocks.Entries.begin(), EnemyBlocks.Entries.end(),
                        [&](const EnemyBlockEntry& entry) { return entry.Range.Contains(offset); });
        if (!isCovered) complaints.push_back("no enemies from " + std::to_string(offset) + " on");
    }

    std::set<int32_t> bosses;
    for (const EnemyBlockBossListEntry& entry : BossList.Entries) {
        if (entry.Sectors.empty()) complaints.push_back("a boss without a sector");
        if (entry.BossGroups.empty()) complaints.push_back("an entry of the boss list has no boss");
        for (const int32_t offset : entry.Sectors) {
            if (offset < 1) complaints.push_back("no boss can wait at " + std::to_string(offset));
            // insert() reports false for an offset that is already known, also when one entry
            // names it twice. GetBossList() would never reach the later of two entries for that
            // offset.
            if (!bosses.insert(offset).second)
                complaints.push_back("two entries of the boss list name " + std::to_string(offset));
        }
    }
    const auto areGroups = [](const CommandGroups& named) {
        // A null group fails before its path is read. An empty list passes, since the checks above
        // deal with missing groups.
        return std::ranges::all_of(
            named, [](const auto& group) { return group && IsOfClass(group->Path(), "CommandGroup"); });
    };
    for (const EnemyBlockEntry& entry : EnemyBlocks.Entries)
        if (!areGroups(entry.Groups) || !areGroups(entry.ConstrainedGroups.Groups))
            complaints.push_back("not all that comes is a group: " + entry.Range.Text());
    for (const EnemyBlockBossListEntry& entry : BossList.Entries)
        if (!areGroups(entry.BossGroups)) complaints.push_back("not every boss is a group");
}

}  // namespace velmora
