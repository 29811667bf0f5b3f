/*
 * Holds the stops of an event map and looks them up by an index that counts from 0. Boss stops
 * supply weak references to their groups, while reward boxes supply none. Check() applies
 * different rules to the two kinds and names a stop by its position counted from 1.
 */
#include "core/config/events/EventMapConfig.h"

#include <algorithm>

#include "core/config/ContentCheck.h"
#include "core/config/level/LevelBackgroundConfig.h"

namespace velmora {

REGISTER_RECORD(EventMapConfig);

void EventMapConfig::Fields(engine::FieldList& f) {
    f.Required(FIELDS(MapStructure));
    f(FIELDS(EnergyType, EnergyAmount, Background, Rewards));
}

std::vector<AnyWeakReference> EventMapConfig::GetWeakReferences() const {
    std::vector<AnyWeakReference> references;
    // A BossGroup that is still set on a reward box is left out.
    for (const EventMapEntry& entry : MapStructure)
        if (entry.Type == EventMapEntryTypes::Boss) references.push_back(entry.BossGroup);
    return references;
}

const EventMapEntry* EventMapConfig::GetEntry(int32_t idx) const {
    // One comparison thus rejects both ends: on a map of five stops, index 4 is the last valid
    // one, while 5 and -1 both give null.
    const auto index = static_cast<size_t>(idx);  // negative ones become huge
    return index < MapStructure.size() ? &MapStructure[index] : nullptr;
}

void EventMapConfig::Check(std::vector<std::string>& complaints) const {
    for (size_t i = 0; i < MapStructure.size(); ++i) {
        const EventMapEntry& stop = MapStructure[i];
        // Index 0 is reported as stop 1, in line with the player's progress.
        const auto complain = [&](const char* what) {
            complaints.push_back("stop " + std::to_string(i + 1) + " of the map " + what);
        };
        if (stop.Type == EventMapEntryTypes::Boss) {
            if (!IsOfClass(stop.BossGroup.Path(), "CommandGroup"))
                complain("is a boss without a \"BossGroup\"");
            if (!stop.Picture) complain("is a boss without a \"Picture\"");
        } else {
            if (stop.Rewards.empty()) complain("is an empty treasure");
            const auto isItem = [](const auto& reward) { return reward.Type == EventRewardType::Items; };
            // An empty box passes this test, so it gets the complaint above and not a second one.
            if (!std::ranges::all_of(stop.Rewards, isItem)) complain("gives something else than items");
        }
    }
}

}  // namespace velmora
