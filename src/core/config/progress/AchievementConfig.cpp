/*
 * Reads an achievement with its ranks and answers questions about a single rank. The getters shown
 * here go through getEntryByRank and fall back to 0, false or an empty string when the rank has no
 * entry, so callers needn't test the rank first.
 */
#include "core/config/progress/AchievementConfig.h"

#include "core/config/SanityChecks.h"

namespace velmora {

REGISTER_RECORD(AchievementConfig);

void AchievementConfig::Fields(engine::FieldList& f) {
    f.Own(FIELDS(Id));
    f.Required(FIELDS(Type, Name, Description));
    f(FIELDS(SortOrder, Sprite));
    // Keys in the data, in the order of Ranks: the first belongs to Ranks[0]. They must match the
    // data letter for letter, and there must be as many as Ranks has elements, since the loop
    // below indexes both.
    constexpr const char* names[] = {"Bronce1", "Bronce2", "Bronce3", "Silver1", "Silver2",
                                     "Silver3", "Gold1",   "Gold2",   "Gold3",   "GoldUtlimate"};
    for (size_t i = 0; i < Ranks.size(); ++i) f.Required(names[i], Ranks[i]);
}

const AchievementConfig::AchievementEntry* AchievementConfig::getEntryByRank(AchievementRank rank) const {
    // Rank 1 gives index 0 and rank 10 gives index 9. The unsigned wrap lets one comparison reject
    // numbers that are too low as well as too high.
    const auto index = static_cast<size_t>(rank) - 1;  // "no rank" becomes huge
    return index < Ranks.size() ? &Ranks[index] : nullptr;
}

double AchievementConfig::GetValue(AchievementRank rank) const {
    const AchievementEntry* entry = getEntryByRank(rank);
    return entry ? entry->Value : 0;
}

bool AchievementConfig::isExternal(AchievementRank rank) const {
    const AchievementEntry* entry = getEntryByRank(rank);
    return entry && entry->IsExternal;
}

std::string AchievementConfig::GetGoogleId(AchievementRank rank) const {
    const AchievementEntry* entry = getEntryByRank(rank);
    return entry ? entry->GoogleId : std::string();
}

void AchievementConfig::Check(std::vector<std::string>& complaints) const {
    CheckUnique(*this, &AchievementConfig::Type, "Type", complaints);
    // Starting from 0 means that the first rank must need more than 0. Equal neighbours are
    // reported too: 5, 10, 10 gives one complaint, at the third rank.
    double before = 0;
    for (const AchievementEntry& entry : Ranks) {
        if (entry.Value <= before) complaints.push_back("each rank must need more than the one below it");
        before = entry.Value;
    }
}

}  // namespace velmora
