/*
 * Draws radogen's share first, then berium's around half of the remainder, so the order of the
 * draws determines the result for a seed.
 */
#include "core/Minerals.h"

#include <cmath>

#include "engine/Random.h"

namespace velmora {

std::array<int, 3> SplitMinerals(int amount, int seed) {
    engine::Random random(static_cast<uint64_t>(seed));
    const float radogenShare = random.Float(0.2f, 0.5f);
    const float half = (1 - radogenShare) * 0.5f;
    const float beriumShare = random.Float(0.8f * half, 1.2f * half);
    const auto whole = [&](float share) {
        return static_cast<int>(std::nearbyint(share * static_cast<float>(amount)));
    };
    const int radogen = whole(radogenShare), berium = whole(beriumShare);
    // Gradon takes the rest, so rounding never changes the total: 1 at shares 0.4 and 0.3 gives 0,
    // 1, 0.
    return {radogen, amount - radogen - berium, berium};
}

}  // namespace velmora
