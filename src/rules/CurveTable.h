#pragma once

// Caches a curve's values by level, since they are needed many times per frame. The curve must outlive the
// table and never change.

#include <cstdint>
#include <vector>

namespace velmora {

namespace balancing {
class BalancingFormula;
}

class CurveTable {
public:
    /// No honest player comes near this level. Sums don't grow beyond it, since calculating them for a huge
    /// level from a damaged file would freeze the game.
    static constexpr int32_t kLastLevel = 10'000;

    explicit CurveTable(const balancing::BalancingFormula& curve) : curve(&curve) {}

    double At(int32_t level) const;
    /// The sum of the values from level 1 to this one.
    double SumUpTo(int32_t level) const;

private:
    struct Level {
        double value = 0;
        double sum = 0;
    };
    const Level& Get(int32_t level) const;

    const balancing::BalancingFormula* curve;
    mutable std::vector<Level> levels;  // from level 0 to the highest one used so far
};

}  // namespace velmora
