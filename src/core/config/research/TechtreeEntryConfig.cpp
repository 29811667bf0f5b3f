/*
 * Reads research entries, adds up what their levels give, and checks that an entry can be reached
 * and has an effect. Level numbers count from 1 while Levels is indexed from 0, so the methods
 * convert between the two. The check follows the parents of all levels from entry to entry to find
 * research that depends on itself.
 */
#include "core/config/research/TechtreeEntryConfig.h"

#include <algorithm>

namespace velmora {

REGISTER_RECORD(TechtreeEntryConfig);

void TechtreeParentsEntry::Fields(engine::FieldList& f) { f.Required(FIELDS(Parent, Level)); }

void TechtreeLevel::Fields(engine::FieldList& f) { f(FIELDS(Parents, Costs, ValueType, Value, Duration)); }

void TechtreeEntryConfig::Fields(engine::FieldList& f) {
    f.Own(FIELDS(Id));
    f.Required(FIELDS(Category, Name, Levels));
    f(FIELDS(Type, Image, GreyImage, HasDescription, Description));
}

double TechtreeEntryConfig::GetLevelValue(int32_t level) const {
    double sum = 0;
    // Here i is an index, so IsMaxedLevel(i) means that it lies past the end. With values 0.05,
    // 0.05 and 0.1, level 2 gives 0.1 and level 9 stops after three levels with 0.2. Level 0 and
    // below give 0.
    for (int32_t i = 0; i < level && !IsMaxedLevel(i); ++i) sum += Levels[static_cast<size_t>(i)].GetValue();
    return sum;
}

const TechtreeLevel* TechtreeEntryConfig::GetLevelData(int32_t level) const {
    // The test for emptiness must come first: without levels, level 1 would count as maxed and
    // back() would be called on an empty vector.
    if (level <= 0 || Levels.empty()) return nullptr;
    return IsMaxedLevel(level) ? &Levels.back() : &Levels[static_cast<size_t>(level) - 1];
}

void TechtreeEntryConfig::Check(std::vector<std::string>& complaints) const {
    if (Levels.empty()) complaints.push_back("research needs one level at least");
    if (Description.id.empty()) complaints.push_back("research needs a Description that tells what it does");
    if (Type == TechTreeModifierType::None) complaints.push_back("research needs a Type that it improves");
    for (const TechtreeLevel& level : Levels) {
        if (level.Duration <= 0) complaints.push_back("a level without a Duration would never be reached");
        if (level.Value == 0) complaints.push_back("a level without a Value improves nothing");
        for (const TechtreeParentsEntry& parent : level.Parents)
            if (!parent.Parent) complaints.push_back("a level needs research that doesn't exist");
    }
    std::vector<const TechtreeEntryConfig*> seen;
    if (LeadsBackTo(*this, seen)) complaints.push_back("the research needs itself to be done first");
}

// Searches depth first through the parents. The level that a parent must have reached plays no
// part, so an entry that names itself as a parent is reported too.
bool TechtreeEntryConfig::LeadsBackTo(const TechtreeEntryConfig& start,
                                      std::vector<const TechtreeEntryConfig*>& seen) const {
    for (const TechtreeLevel& level : Levels)
        for (const TechtreeParentsEntry& entry : level.Parents) {
            const TechtreeEntryConfig* parent = entry.Parent.get();
            if (!parent || std::find(seen.begin(), seen.end(), parent) != seen.end()) continue;
            // Shared by the whole search, so each entry is entered once and the recursion ends
            // even in a loop that doesn't pass through start. The start isn't put in beforehand:
            // if A needs B and B needs A, the list gets B, then A, which equals start.
            seen.push_back(parent);
            if (parent == &start || parent->LeadsBackTo(start, seen)) return true;
        }
    return false;
}

}  // namespace velmora
