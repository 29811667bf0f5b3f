/*
 * Works out which tiers a number of fragments reaches and what they improve. A tier stores the
 * fragments it needs on top of those below, so the methods add these up from tier 0. The list's
 * GetBoostValue then asks each reached tier for its share and sums the answers. The examples below
 * take tiers that need 10, 20, 30, 40, 50 and 60 fragments, which makes totals of 10, 30, 60, 100,
 * 150 and 210.
 */
#include "core/config/ship/ShipPartModifierList.h"

#include <algorithm>

namespace velmora {

// Translates a query into the modifier types that serve it. One type can serve several queries: a
// Damage tier with an Amount of 0.5 answers 0.5 for missiles, machine gun and abilities, but 0 for
// the hull.
double ShipPartModifier::GetBoostValue(BoostQueryType query) const {
    using Modifier = ShipPartModifierType;
    // True for the first type that matches, so Amount counts once however many types are listed.
    const auto ifOneOf = [this](auto... types) { return ((Type == types) || ...) ? Amount : 0; };
    switch (query) {
        case BoostQueryType::MissileDamage:
            return ifOneOf(Modifier::MissileDmg, Modifier::Damage);
        case BoostQueryType::MachineGunDamage:
            return ifOneOf(Modifier::MachineGunDmg, Modifier::Damage);
        case BoostQueryType::Hull:
            return ifOneOf(Modifier::Hull);
        case BoostQueryType::CreditsDropLevel:
            return ifOneOf(Modifier::Gold);
        // LaserDmg counts for these two alone; the bomb and projectile abilities below leave it
        // out.
        case BoostQueryType::LaserAbilityDamage:
        case BoostQueryType::IonStormDamage:
            return ifOneOf(Modifier::AbilityDmg, Modifier::LaserDmg, Modifier::Damage);
        case BoostQueryType::BombDamage:
        case BoostQueryType::ProjectileAbilityDamage:
            return ifOneOf(Modifier::AbilityDmg, Modifier::Damage);
        case BoostQueryType::AutoTapMissileCount:
            return ifOneOf(Modifier::AutoTapMissiles);
        case BoostQueryType::MissileMultiplicator:
            return ifOneOf(Modifier::MissileCount);
        // The general query and the two specific ones get the same Amount, so adding their answers
        // together would count a tier more than once.
        case BoostQueryType::CritChance:
        case BoostQueryType::MissileCritChance:
        case BoostQueryType::MachineGunCritChance:
            return ifOneOf(Modifier::CritChance);
        case BoostQueryType::CritFactor:
        case BoostQueryType::MissileCritFactor:
        case BoostQueryType::MachineGunCritFactor:
            return ifOneOf(Modifier::CritDmg);
        case BoostQueryType::HyperDriveTime:
            return ifOneOf(Modifier::HyperDrive);
        case BoostQueryType::Shield:
        case BoostQueryType::AbsorbCapacity:
        case BoostQueryType::DeflectDuration:
            return ifOneOf(Modifier::Shield);
        default:
            return 0;
    }
}

const ShipPartModifier* ShipPartModifierList::GetModifier(int32_t tier) const {
    return tier >= 0 && tier < TierCount ? &Modifiers[static_cast<size_t>(tier)] : nullptr;
}

// A negative tier needs 0 fragments and so counts as unlocked from 0 on; a tier past the last is
// treated like the last.
bool ShipPartModifierList::IsTierUnlocked(int32_t fragments, int32_t tier) const {
    return fragments >= GetFragmentsForTier(tier);
}

int32_t ShipPartModifierList::GetTier(int32_t fragments) const {
    // Stops at the first tier out of reach and returns the one below: 35 fragments reach 10 and 30
    // but not 60, which gives 1, and 5 fragments give -1.
    for (int32_t tier = 0; tier < TierCount; ++tier)
        if (!IsTierUnlocked(fragments, tier)) return tier - 1;
    return kComplete;
}

// Compares for equality: 30 is true, 29 and 31 are false. A caller that adds several fragments at
// once must ask for each count on the way, or it can step over a total.
bool ShipPartModifierList::HasJustUnlockedTier(int32_t fragments) const {
    for (int32_t tier = 0; tier < TierCount; ++tier)
        if (GetFragmentsForTier(tier) == fragments) return true;
    return false;
}

int32_t ShipPartModifierList::GetFragmentsForTier(int32_t tier) const {
    int32_t needed = 0;
    // The upper limit keeps the index within the list, which must hold TierCount entries; OnLoaded
    // sees to that after loading.
    for (int32_t i = 0; i <= std::min(tier, TierCount - 1); ++i)
        needed += Modifiers[static_cast<size_t>(i)].NeededFragments;
    return needed;
}

double ShipPartModifierList::GetBoostValue(BoostQueryType query, int32_t fragments) const {
    double sum = 0;
    int32_t needed = 0;
    for (const ShipPartModifier& modifier : Modifiers) {
        needed += modifier.NeededFragments;
        // Tiers are reached in order, so the first one out of reach ends the sum. With 35
        // fragments, tiers 0 and 1 count.
        if (fragments < needed) break;
        sum += modifier.GetBoostValue(query);
    }
    return sum;
}

}  // namespace velmora
