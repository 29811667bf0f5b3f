/*
 * Checks the entries of the wheel and draws one of them by weight. Check reports an empty wheel
 * and prizes that Given can't turn into a reward, while Draw relies on there being at least one
 * entry.
 */
#include "core/config/shop/WheelOfFortuneEntryList.h"

#include "engine/animation/AnimationClip.h"

namespace velmora {

REGISTER_RECORD(WheelOfFortuneConfig);

std::optional<Reward> GenericRewardEntry::Given() const {
    if (Type == GenericRewardType::Currency) return Money();
    if (Type == GenericRewardType::Items) return Items();
    return std::nullopt;
}

void WheelOfFortuneEntry::Fields(engine::FieldList& f) {
    f.Required(FIELDS(Chance, Reward));
    f(FIELDS(AnimationClip));
}

void WheelOfFortuneConfig::Check(std::vector<std::string>& complaints) const {
    if (Entries.empty()) complaints.push_back("the wheel gives nothing");
    for (const WheelOfFortuneEntry& entry : Entries)
        if (!entry.Reward.Given()) complaints.push_back("the wheel can only give money and items");
}

const WheelOfFortuneEntry& WheelOfFortuneEntryList::Draw(float rnd) const {
    // The chances are weights and needn't add up to 1. With weights 1 and 3 the sum is 4: a random
    // number of 0.2 gives 0.8, below 1, and so the first entry; 0.25 gives exactly 1 and so the
    // second.
    float sum = 0;
    for (const WheelOfFortuneEntry& entry : Entries) sum += entry.Chance;
    float reached = 0;
    for (const WheelOfFortuneEntry& entry : Entries) {
        reached += entry.Chance;
        if (sum * rnd < reached) return entry;
    }
    // Reached when no running total exceeds the target, as when all chances are 0.
    return Entries.back();
}

}  // namespace velmora
