#pragma once

// A curve by level that is asked for again and again, many times a frame: each level is computed once. The
// curve must stay where it is and never change.

#include <cstdint>
#include <vector>

namespace velmora {

namespace balancing {
class BalancingFormula;
}

class CurveTable {
public:
    /// No honest player comes near it. Beyond it sums grow no more, so that a damaged file can't stop the
    /// game.
    static constexpr int32_t kLastLevel = 10'000;

    explicit CurveTable(const balancing::BalancingFormula& curve) : curve(&curve) {}

    double At(int32_t level) const;
    /// Of level 1 up to and including this one.
    double SumUpTo(int32_t level) const;

private:
    struct Level {
        double value = 0;
        double sum = 0;
    };
    const Level& Get(int32_t level) const;

    const balancing::BalancingFormula* curve;
    mutable std::vector<Level> levels;  // from level 0 on, as far as anybody asked
};

}  // namespace velmora
