/*
 * Computes a number for a sector or level from a curve whose kind is picked by FormulaType.
 * CalculateValue looks for an exception first and then evaluates the curve from A, B and C, the
 * coefficients, the sample points or the lookup data, depending on the kind. The exceptions live
 * twice: in the authored list and in a map built from it by UpdateExceptionLookup, and only the
 * map is consulted. SetLookupData and SetStepTableData change the kind along with its data and
 * drop all exceptions.
 */
#include "core/balancing/BalancingFormula.h"

#include <algorithm>
#include <cmath>

#include "engine/Numbers.h"

namespace velmora::balancing {

double BalancingFormula::CalculateValue(int32_t input) const {
    if (!exceptions.empty()) {
        const auto found = exceptions.find(input);
        if (found != exceptions.end()) return found->second;
    }
    // The simple kinds count from the first sector or level; the fitted curves take the input as it is.
    const double n = input;
    // Input 1 is zero steps and so gives plain A, as do 0 and negative inputs. With A = 100 and B
    // = 1.5, input 3 is two steps: 100 * 1.5^2 = 225.
    const double steps = std::max(0.0, n - 1);
    const std::vector<double>& c = Coefficients;
    switch (FormulaType) {
        case BalancingFormulaType::Exponential:
            return A * std::pow(B, steps);
        case BalancingFormulaType::Linear:
            return A + B * steps;
        case BalancingFormulaType::Exponential_StartSector:
            // With C = 10 the value stays at A up to input 11, and input 12 is the first to be
            // multiplied by B.
            return A * std::pow(B, std::max(0.0, steps - C));
        case BalancingFormulaType::Gen_Exponential:
            // The number of coefficients must match exactly, or the value is 0. The order differs
            // from the legacy kind: here c[1] is the rate and c[2] the factor, there c[1] is the
            // factor and c[2] the base.
            return c.size() == 3 ? c[0] + c[2] * std::exp(c[1] * n) : 0;
        case BalancingFormulaType::Gen_Exponential_Legacy:
            return c.size() == 3 ? c[0] + c[1] * std::pow(c[2], n) : 0;
        case BalancingFormulaType::Gen_Poly3:
            return c.size() == 4 ? c[0] + ((c[3] * (n * n * n) + c[2] * (n * n)) + c[1] * n) : 0;
        case BalancingFormulaType::Gen_Poly2:
            return c.size() == 3 ? c[0] + (c[2] * (n * n) + c[1] * n) : 0;
        case BalancingFormulaType::Gen_Linear:
            return c.size() == 2 ? c[0] + c[1] * n : 0;
        case BalancingFormulaType::StepTable:
            // This is the input again, but raised to at least 1, so input 0 reads the table as
            // input 1 does.
            return Step(steps + 1);
        case BalancingFormulaType::Spline:
            return Spline(n);
        case BalancingFormulaType::LookupTable:
            if (LookupData.empty()) return 0;
            // Inputs outside the table get its nearest end: with three entries, -2 reads the first
            // and 5 the last.
            return LookupData[std::min<size_t>(std::max(0, input), LookupData.size() - 1)];
    }
    return 0;
}

/// The value of the point with the highest X up to the limit. The points may be in any order.
double BalancingFormula::Step(double limit) const {
    // Points with an X below -1 are passed over, and of two with the same X the later one counts.
    // With the points (1, 10) and (5, 20), a limit of 4 gives 10. If no point fits, the result is
    // 0.
    double best = -1, result = 0;
    for (const SamplePoint& point : SamplePoints) {
        if (point.X > limit || point.X < best) continue;
        best = point.X;
        result = point.Y;
    }
    return result;
}

// Unlike Step, this needs the points in ascending order of X. Each segment includes its start but
// not its end.
double BalancingFormula::Spline(double x) const {
    if (SamplePoints.size() < 2) return 0;
    for (size_t i = 0; i + 1 < SamplePoints.size(); ++i)
        if (SamplePoints[i].X <= x && x < SamplePoints[i + 1].X) return SplineSegment(i, x);

    const SamplePoint& last = SamplePoints.back();
    // Not in any segment and still left of the last point means that x lies before the first one.
    if (x < last.X) return 0;
    const SamplePoint& before = SamplePoints[SamplePoints.size() - 2];
    // From the last point on, the line through the last two points goes on. With (10, 100) and
    // (20, 150), x = 24 gives 150 + 4 * 50 / 10 = 170.
    return last.Y + (x - last.X) * (last.Y - before.Y) / (last.X - before.X);
}

/// A Catmull-Rom spline through the points. The knots are spaced by the distances of the points to the power
/// of A.
double BalancingFormula::SplineSegment(size_t index, double x) const {
    const SamplePoint &p1 = SamplePoints[index], &p2 = SamplePoints[index + 1];
    const double width = p2.X - p1.X, rise = p2.Y - p1.Y;
    // The first and the last segment lack a neighbouring point. One in line with the segment takes its place.
    const SamplePoint p0 = index > 0 ? SamplePoints[index - 1] : SamplePoint{p1.X - width, p1.Y - rise};
    const SamplePoint p3 =
        index + 2 < SamplePoints.size() ? SamplePoints[index + 2] : SamplePoint{p2.X + width, p2.Y + rise};

    // For a step of 3 in X and 4 in Y the distance is 5: A = 1 moves the knot on by 5, A = 0 by 1,
    // whatever the distance.
    const auto knot = [this](double before, const SamplePoint& from, const SamplePoint& to) {
        const double dx = to.X - from.X, dy = to.Y - from.Y;
        return before + std::pow(std::sqrt(dx * dx + dy * dy), A);
    };
    const double t0 = 0, t1 = knot(t0, p0, p1), t2 = knot(t1, p1, p2), t3 = knot(t2, p2, p3);
    // Maps x evenly onto the knots of the segment, so that p1.X lands on t1 and p2.X on t2. Only Y
    // is then interpolated.
    const double t = t1 + (x - p1.X) / width * (t2 - t1);
    // The straight line that has the value `start` at the knot `from` and `end` at the knot `to`,
    // taken at t.
    const auto between = [t](double from, double to, double start, double end) {
        return (to - t) / (to - from) * start + (t - from) / (to - from) * end;
    };
    // Three lines are blended into two curves, and those into one. At t1 the result is p1.Y and at
    // t2 it is p2.Y, so neighbouring segments meet in their common point.
    const double a1 = between(t0, t1, p0.Y, p1.Y), a2 = between(t1, t2, p1.Y, p2.Y),
                 a3 = between(t2, t3, p2.Y, p3.Y);
    return between(t1, t2, between(t0, t2, a1, a2), between(t1, t3, a2, a3));
}

int32_t BalancingFormula::GetNextValueChange(int32_t input) const {
    const SamplePoint* next = nullptr;
    // Checks all points, so their order doesn't matter. With points at 1, 10 and 20, input 10
    // gives 20, and input 20 gives 20 again.
    for (const SamplePoint& point : SamplePoints)
        if (point.X > input && (!next || point.X < next->X)) next = &point;
    return next ? engine::ToInteger<int32_t>(next->X) : input;
}

void BalancingFormula::UpdateExceptionLookup() {
    exceptions.clear();
    // emplace leaves an existing key alone, which is why the first entry for a sector wins.
    for (const ExceptionEntry& entry : serializedExceptions) exceptions.emplace(entry.Sector, entry.Value);
}

// These numbers must agree with the sizes that CalculateValue demands, where a mismatch gives 0.
int BalancingFormula::GetCoefficientCount() const {
    switch (FormulaType) {
        case BalancingFormulaType::Gen_Poly3:
            return 4;
        case BalancingFormulaType::Gen_Exponential:
        case BalancingFormulaType::Gen_Poly2:
        case BalancingFormulaType::Gen_Exponential_Legacy:
            return 3;
        case BalancingFormulaType::Gen_Linear:
            return 2;
        default:
            return 0;
    }
}

bool BalancingFormula::SupportsSamplePoints() const {
    switch (FormulaType) {
        case BalancingFormulaType::Exponential:
        case BalancingFormulaType::Linear:
        case BalancingFormulaType::Exponential_StartSector:
        case BalancingFormulaType::StepTable:
            return false;
        default:
            return true;
    }
}

void BalancingFormula::SetLookupData(std::vector<double> data) {
    LookupData = std::move(data);
    FormulaType = BalancingFormulaType::LookupTable;
    // CalculateValue asks the exceptions first, so old ones would hide parts of the new data.
    ClearExceptions();
}

void BalancingFormula::SetStepTableData(const std::vector<std::pair<int32_t, double>>& steps) {
    SamplePoints.clear();
    for (const auto& [key, value] : steps) SamplePoints.push_back({static_cast<double>(key), value});
    FormulaType = BalancingFormulaType::StepTable;
    ClearExceptions();
}

void BalancingFormula::ClearExceptions() {
    exceptions.clear();
    // If the authored list stayed, the next UpdateExceptionLookup would bring the exceptions back.
    serializedExceptions.clear();
}

}  // namespace velmora::balancing
