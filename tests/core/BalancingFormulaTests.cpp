/*
 * Checks the formulas that turn a whole number, such as a sector, into a balancing value. Three
 * helpers fill a BalancingFormula by hand, and CalculateValue is then compared with numbers worked
 * out from each kind's equation. Exceptions authored for single inputs are looked up before the
 * curve, and setting new data removes them. Input outside the known range, data of the wrong size
 * and unknown kinds must give a defined value too.
 */
#include "core/balancing/BalancingFormula.h"

#include <gtest/gtest.h>

#include "engine/Fields.h"

namespace velmora::balancing {
namespace {

using Type = BalancingFormula::BalancingFormulaType;

BalancingFormula Curve(Type type, double a, double b, double c = 0) {
    BalancingFormula formula;
    formula.FormulaType = type;
    formula.A = a;
    formula.B = b;
    formula.C = c;
    return formula;
}

BalancingFormula Fitted(Type type, std::vector<double> coefficients) {
    BalancingFormula formula;
    formula.FormulaType = type;
    formula.Coefficients = std::move(coefficients);
    return formula;
}

// The exponent travels in A, where splines read it to space their knots; step tables are built
// with the default 0.
BalancingFormula Points(Type type, std::vector<BalancingFormula::SamplePoint> points, double exponent = 0) {
    BalancingFormula formula = Curve(type, exponent, 0);
    formula.SamplePoints = std::move(points);
    return formula;
}

TEST(BalancingFormula, EachKindHasItsOwnStart) {
    const BalancingFormula exponential = Curve(Type::Exponential, 10, 2);
    const BalancingFormula late = Curve(Type::Exponential_StartSector, 10, 2, 5);
    const BalancingFormula steps = Points(Type::StepTable, {{1, 100}, {10, 200}, {20, 300}});
    BalancingFormula lookup;
    lookup.SetLookupData({7, 8, 9});
    // Case holds a reference, so the formulas are named variables that outlive the loop. A
    // temporary in the list below would invite a dangling reference once the type or the list is
    // changed.
    struct Case {
        const BalancingFormula& formula;
        int input;
        double value;
    };
    const BalancingFormula linear = Curve(Type::Linear, 10, 2);
    const BalancingFormula poly2 = Fitted(Type::Gen_Poly2, {1, 2, 3});
    const BalancingFormula poly3 = Fitted(Type::Gen_Poly3, {1, 2, 3, 4});
    const BalancingFormula wrongCount = Fitted(Type::Gen_Linear, {1, 2, 3});
    const BalancingFormula legacy = Fitted(Type::Gen_Exponential_Legacy, {1, 2, 3});
    const BalancingFormula natural = Fitted(Type::Gen_Exponential, {1, 0, 3});
    const BalancingFormula unknown = Curve(static_cast<Type>(77), 1, 1);
    // Exponential and Linear count from input 1 and stay at A below it: 10 * 2^(2-1) = 20, 10 + 2
    // * (3-1) = 14, and still 10 at input 0. C = 5 moves that start, so 7 gives 10 * 2^(7-5-1) =
    // 20. The fitted kinds use the input as it is: 1 + 2*2 + 3*4 = 17, and the legacy one 1 + 2 *
    // 3^2 = 19. Three coefficients for Gen_Linear don't fit and give 0. Lookups count from 0 and
    // hold their first and last value outside the table.
    for (const auto& [formula, input, value] : std::initializer_list<Case>{
             {exponential, -7, 10}, {exponential, 0, 10}, {exponential, 1, 10}, {exponential, 2, 20},
             {late, 1, 10},         {late, 6, 10},        {late, 7, 20},        {linear, 0, 10},
             {linear, 3, 14},       {poly2, 2, 17},       {poly2, -1, 2},       {poly3, 2, 49},
             {wrongCount, 5, 0},    {legacy, 2, 19},      {natural, 9, 4},      {unknown, 1, 0},
             {steps, -5, 100},      {steps, 9, 100},      {steps, 10, 200},     {steps, 19, 200},
             {steps, 20, 300},      {steps, 999, 300},    {lookup, -1, 7},      {lookup, 1, 8},
             {lookup, 2, 9},        {lookup, 3, 9}})
        EXPECT_DOUBLE_EQ(formula.CalculateValue(input), value)
            << static_cast<int>(formula.FormulaType) << " at " << input;

    // An empty table has no last value to hold, so the result is 0.
    lookup.SetLookupData({});
    EXPECT_EQ(lookup.CalculateValue(1), 0);
}

TEST(BalancingFormula, SplinesPassThroughTheirPoints) {
    for (double exponent : {0.0, 0.5, 1.0}) {
        const BalancingFormula line = Points(Type::Spline, {{1, 10}, {2, 20}, {3, 30}}, exponent);
        // Points on a straight line must give that line for any knot spacing, also one step before
        // the first point and one behind the last.
        for (const auto& [input, value] : {std::pair{0, 0.0}, {1, 10.0}, {2, 20.0}, {3, 30.0}, {4, 40.0}})
            EXPECT_DOUBLE_EQ(line.CalculateValue(input), value);
    }
    // Evenly spaced knots give the well-known weights (-1, 9, 9, -1) / 16 in the middle of a segment.
    const BalancingFormula bent = Points(Type::Spline, {{0, 0}, {2, 16}, {4, 48}, {6, 32}}, 0);
    // This is (144 + 432 - 32) / 16 = 34, a little above the 32 halfway between the two
    // neighbours.
    EXPECT_DOUBLE_EQ(bent.CalculateValue(3), (-0 + 9 * 16 + 9 * 48 - 32) / 16.0);
    // One point makes no segment, so the result is 0 even at the point itself.
    EXPECT_EQ(Points(Type::Spline, {{1, 10}}).CalculateValue(1), 0);
}

TEST(BalancingFormula, ExceptionsComeBeforeEveryCurve) {
    engine::Json::Fault fault;
    const auto authored = engine::Json::ParseAuthored(
        R"({ "FormulaType": "Linear", "B": 1,
             "serializedExceptions": [{ "Sector": 5, "Value": 100 }, { "Sector": 5, "Value": 200 }] })",
        fault);
    BalancingFormula formula;
    engine::ReadRecord(formula, *authored);
    // A isn't authored and counts as 0, so input 4 gives 0 + 1 * (4 - 1) = 3. At 5, the first of
    // the two exceptions for the same sector wins.
    EXPECT_EQ(formula.CalculateValue(4), 3);
    EXPECT_EQ(formula.CalculateValue(5), 100);
    EXPECT_EQ(formula.CalculateValue(6), 5);
    formula.SetStepTableData({{1, 3.0}, {4, 6.0}});
    EXPECT_EQ(formula.CalculateValue(5), 6) << "new data has no exceptions";
}

TEST(BalancingFormula, TellsWhereTheNextStepIs) {
    // The points are deliberately unsorted, and 10.7 shows that positions lose their fraction:
    // from 9, the next change is at 10. At the last step there is no further one, and 20 itself
    // comes back.
    const BalancingFormula steps = Points(Type::StepTable, {{20, 3}, {1, 1}, {10.7, 2}});
    EXPECT_EQ(steps.GetNextValueChange(0), 1);
    EXPECT_EQ(steps.GetNextValueChange(9), 10);
    EXPECT_EQ(steps.GetNextValueChange(11), 20);
    EXPECT_EQ(steps.GetNextValueChange(20), 20);
}

}  // namespace
}  // namespace velmora::balancing
