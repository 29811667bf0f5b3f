/*
 * Turns a sector number into a block and an offset within it, then reads that block's waves or
 * bosses there. Both lookups go through getBlockAndOffset, so they agree on where a sector lies.
 * The blocks that come once and the repeatable ones are treated as two separate sequences, told
 * apart by their flag.
 */
#include "core/config/level/EnemyGroupsConfig.h"

#include "engine/Platform.h"

namespace velmora {

REGISTER_RECORD(EnemyGroupsConfig);

EnemyGroupsConfig::Place EnemyGroupsConfig::getBlockAndOffset(int32_t sector) const {
    // 64 bits, so that adding up many block lengths can't overflow.
    int64_t once = 0, repeated = 0;
    for (const Entry& entry : EnemyBlocks) (entry.Repeatable ? repeated : once) += entry.Length();

    const bool repeats = sector > once;
    // Also keeps the modulo below from dividing by zero.
    if (repeats && repeated == 0) return {};
    // With 30 sectors that come once and 20 that repeat, sector 51 gives (51 - 30 - 1) % 20 + 1 =
    // 1, the start of the second round. Taking 1 off before the modulo and adding it after keeps
    // offsets within 1 to 20.
    int64_t offset = repeats ? (sector - once - 1) % repeated + 1 : sector;
    for (const Entry& entry : EnemyBlocks) {
        if (entry.Repeatable != repeats) continue;
        if (offset <= entry.Length()) return {entry.EnemyBlock.get(), static_cast<int32_t>(offset)};
        offset -= entry.Length();
    }
    return {};
}

std::shared_ptr<engine::Template> EnemyGroupsConfig::GetEnemyGroup(int32_t sector) const {
    // Numbers below 1 get the waves of sector 1.
    const Place place = getBlockAndOffset(std::max(sector, 1));
    if (!place.block) return nullptr;
    const CommandGroups groups = place.block->EnemyBlocks.GetGroupsForOffset(place.offset);
    if (groups.empty()) return nullptr;
    return engine::TheRandom().OneOf(groups);
}

const CommandGroups& EnemyGroupsConfig::GetBoss(int32_t sector) const {
    // Static, because the caller gets a reference that must outlive this call.
    static const CommandGroups none;
    const Place place = getBlockAndOffset(sector);
    return place.block ? place.block->BossList.GetBossList(place.offset) : none;
}

void EnemyGroupsConfig::Check(std::vector<std::string>& complaints) const {
    const auto isRepeatable = [](const Entry& entry) { return entry.Repeatable; };
    const auto first = std::find_if(EnemyBlocks.begin(), EnemyBlocks.end(), isRepeatable);
    if (first == EnemyBlocks.end())
        complaints.push_back("without a repeatable block the sectors come to an end");
    // Without a repeatable block this range is empty and passes, so only the complaint above
    // appears.
    if (!std::all_of(first, EnemyBlocks.end(), isRepeatable))
        complaints.push_back("blocks that come once must stand before the repeatable ones");
}

}  // namespace velmora
