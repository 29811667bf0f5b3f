/*
 * Fills the table in level order on demand; At asks the curve directly for levels outside it,
 * while SumUpTo clamps them.
 */
#include "rules/CurveTable.h"

#include <algorithm>

#include "core/balancing/BalancingFormula.h"

namespace velmora {

double CurveTable::At(int32_t level) const {
    return level < 0 || level > kLastLevel ? curve->CalculateValue(level) : Get(level).value;
}

double CurveTable::SumUpTo(int32_t level) const { return Get(std::clamp(level, 0, kLastLevel)).sum; }

const CurveTable::Level& CurveTable::Get(int32_t level) const {
    const auto index = static_cast<size_t>(level);
    while (levels.size() <= index) {
        Level next{curve->CalculateValue(static_cast<int32_t>(levels.size()))};
        // Level 0 keeps the sum 0: values 5, 2, 3 give sums 0, 2, 5.
        if (!levels.empty()) next.sum = levels.back().sum + next.value;
        levels.push_back(next);
    }
    return levels[index];
}

}  // namespace velmora
