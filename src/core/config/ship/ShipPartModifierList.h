#pragma once

// The six tiers of a ship part. Each is reached with some more fragments and then improves something for
// good.

#include <cstdint>
#include <string>
#include <vector>

#include "core/BoostTypes.h"
#include "core/ShipTypes.h"
#include "engine/Fields.h"

namespace velmora {

struct ShipPartModifier {
    ShipPartModifierType Type = ShipPartModifierType::None;
    double Amount = 0;
    int32_t NeededFragments = 0;  // on top of the tiers below

    void Fields(auto& f) { f(FIELDS(Type, Amount, NeededFragments)); }
    /// The amount, or 0 when this tier improves something else.
    double GetBoostValue(BoostQueryType query) const;
};

class ShipPartModifierList {
public:
    static constexpr int32_t TierCount = 6;
    /// What GetTier returns once all six are reached.
    static constexpr int32_t kComplete = 6;

    void Fields(auto& f) { f(FIELDS(Modifiers, DataVersion)); }
    /// Tiers that weren't authored improve nothing and need no fragments.
    void OnLoaded() { Modifiers.resize(TierCount); }

    /// None for a tier that doesn't exist.
    const ShipPartModifier* GetModifier(int32_t tier) const;
    bool IsTierUnlocked(int32_t fragments, int32_t tier) const;
    /// -1 before the first tier is reached, then 0 to 4, and kComplete once all six are reached.
    int32_t GetTier(int32_t fragments) const;
    /// Did the very last of these fragments complete a tier?
    bool HasJustUnlockedTier(int32_t fragments) const;
    /// The total, with the tiers below.
    int32_t GetFragmentsForTier(int32_t tier) const;
    int32_t MaxFragments() const { return GetFragmentsForTier(TierCount - 1); }
    double GetBoostValue(BoostQueryType query, int32_t fragments) const;

    std::vector<ShipPartModifier> Modifiers = std::vector<ShipPartModifier>(TierCount);  // one for each tier
    int32_t DataVersion = 0;
};

}  // namespace velmora
