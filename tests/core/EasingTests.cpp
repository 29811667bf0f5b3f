/*
 * Checks the easing curves, the values that run along them and the Catmull-Rom spline. Curves are
 * functions of time, start, change and duration, in a float and a double version that must agree.
 * They are picked by a number that is also stored, so one test ties each number to its shape. The
 * value classes add up time, stop at their target and report when they are there.
 */
#include <gtest/gtest.h>

#include "core/easing/CatmullRom.h"
#include "core/easing/Easing.h"

namespace velmora::util {
namespace {

// This counts on ElasticOutIn being the last curve. One added behind it would be left out of the
// loop below.
constexpr int kCurves = static_cast<int>(SplineEasing::ElasticOutIn) + 1;

// Time runs from 0 to 4 and the value from 10 by 2, so the target is 12. A duration other than 1
// shows whether a curve divides by it.
double At(SplineEasing easing, double part) { return EasingDoubleEquations::Of(easing)(part * 4, 10, 2, 4); }

TEST(Easing, EveryCurveRunsFromStartToTarget) {
    for (int i = 0; i < kCurves; ++i) {
        const auto easing = static_cast<SplineEasing>(i);
        double start = 10;
        // The elastic curves don't start exactly at rest. For ElasticIn the swing at time 0 is
        // 2^-10 * sin(210°) = -1/2048 of the change, and the change is 2.
        if (easing == SplineEasing::ElasticIn) start = 10 - 2 / 2048.0;
        if (easing == SplineEasing::ElasticInOut) start = 10 + 2 * 0.0000848;
        EXPECT_NEAR(At(easing, 0), start, 1e-6) << i;
        // The end is compared exactly, without tolerance: a value must land on its target and not
        // just near it.
        EXPECT_EQ(At(easing, 1), 12) << i;
        for (float part : {0.0f, 0.1f, 0.3f, 0.5f, 0.62f, 0.93f, 1.0f})
            EXPECT_NEAR(EasingEquations::Of(easing)(part * 4, 10, 2, 4), At(easing, part), 1e-5) << i;
    }
}

TEST(Easing, StoredNumbersSelectTheirCurves) {
    // The value after a quarter of the time, by which the curves can be told apart.
    struct Case {
        int stored;
        double way;
    };
    // Each way is the part of the change done after a quarter of the time: number 2 gives 0.25^2 =
    // 0.0625 and number 1 gives 1 - 0.75^2 = 0.4375. If the enum is reordered, stored numbers
    // select other curves and this table fails.
    const Case cases[] = {
        {0, 0.25},       {1, 0.4375},     {2, 0.0625},      {3, 0.375},      {4, 0.125},
        {5, 0.8232233},  {6, 0.00552427}, {7, 0.484375},    {8, 0.015625},   {9, 0.6614378},
        {10, 0.0317542}, {11, 0.4330127}, {12, 0.0669873},  {13, 0.0273438}, {14, 0.4726563},
        {15, 0.1171875}, {16, 0.3828125}, {17, -0.0641366}, {18, 0.8174097}, {19, -0.0996818},
        {20, 0.5438488}, {21, 0.0761205}, {22, 0.3826834},  {23, 0.1464466}, {24, 0.3535534},
        {25, 0.015625},  {26, 0.578125},  {27, 0.0625},     {28, 0.4375},    {29, 0.00390625},
        {30, 0.6835938}, {31, 0.03125},   {32, 0.46875},    {33, 0.0009766}, {34, 0.7626953},
        {35, 0.015625},  {36, 0.484375}};
    for (const auto& [stored, way] : cases)
        EXPECT_NEAR(At(static_cast<SplineEasing>(stored), 0.25), 10 + 2 * way, 2e-6) << stored;
    EXPECT_EQ(At(static_cast<SplineEasing>(99), 0.25), 10.5) << "an unknown curve is a straight line";
}

TEST(Easing, ElasticSwingsBeyondBothEnds) {
    // Written out as the equations are published: period 0.3, or 0.45 where both halves share the time.
    const auto swing = [](double t, double period) {
        return std::exp2(-10 * t) * std::sin((t - period / 4) * 2 * M_PI / period);
    };
    // ElasticOut is 1 + swing, and ElasticIn is the same curve run backwards from the target. The
    // two combined curves do each half of the change in half of the time, so the factor 2 of the
    // change cancels against that half.
    for (double part : {0.1, 0.2, 0.45, 0.6, 0.9}) {
        const double out = 1 + swing(part, 0.3);
        EXPECT_NEAR(At(SplineEasing::ElasticOut, part), 10 + 2 * out, 1e-9);
        EXPECT_NEAR(At(SplineEasing::ElasticIn, 1 - part), 12 - 2 * out, 1e-9);
        EXPECT_NEAR(At(SplineEasing::ElasticInOut, 0.5 + part / 2), 12 + swing(part, 0.45), 1e-9);
        EXPECT_NEAR(At(SplineEasing::ElasticOutIn, part / 2), 10 + out, 1e-9);
    }
    // At 0.15 the sine is at its peak of 1 and the swing is 2^-1.5, about 0.354. The value is then
    // about 12.71, and ElasticIn mirrors it to 9.29.
    EXPECT_GT(At(SplineEasing::ElasticOut, 0.15), 12);
    EXPECT_LT(At(SplineEasing::ElasticIn, 0.85), 10);
}

TEST(Easing, ValuesAdvanceAndStopAtTheirTarget) {
    ValueEasing value(0, 10, 2, SplineEasing::Linear);
    // Half a second of two is a quarter of the way, 2.5. The fifth step would go past the end and
    // must stay at 10.
    for (float expected : {2.5f, 5.0f, 7.5f, 10.0f, 10.0f}) {
        EXPECT_EQ(value.EndReached(), value.Current() == 10);
        value.Increase(0.5f);
        EXPECT_EQ(value.Current(), expected);
    }
    // A duration of 0 must not lead to a division by zero: the value is at its target before any
    // time has passed.
    ValueEasing atOnce(0, 10, 0, SplineEasing::Linear);
    EXPECT_TRUE(atOnce.EndReached());
    atOnce.Increase(1);
    EXPECT_EQ(atOnce.Current(), 10);
    EXPECT_EQ(DoubleEasing(0, 10, 0, SplineEasing::QuadIn).Current(), 10);

    Vector3Easing vector({0, 1, 2}, {4, 1, 0}, 2, SplineEasing::Linear);
    vector.Increase(1);
    // After half the time, each axis is halfway on its own: 0 to 4 gives 2, 1 stays 1, and 2 to 0
    // gives 1.
    EXPECT_EQ(vector.Current(), glm::vec3(2, 1, 1));
    EXPECT_FALSE(vector.EndReached());
    vector.Increase(9);
    EXPECT_EQ(vector.Current(), glm::vec3(4, 1, 0));
    EXPECT_TRUE(vector.EndReached());
}

TEST(CatmullRom, PassesThroughItsPointsInTheDirectionOfTheirNeighbours) {
    const glm::vec3 a(0, 0, 0), b(1, 2, 0), c(4, 2, 1), d(6, 0, 3);
    for (float tau : {0.0f, 0.5f, 1.3f}) {
        EXPECT_EQ(CatmullRom::Calc(a, b, c, d, 0, tau), b);
        EXPECT_EQ(CatmullRom::Calc(a, b, c, d, 1, tau), c);
        // At b the curve runs parallel to the line from a to c, scaled by tau: for 0.5 that is (2,
        // 1, 0.5).
        EXPECT_EQ(CatmullRom::CalcDerivative(a, b, c, d, 0, tau), tau * (c - a));
        // The slope is measured from two points around 0.4. A much smaller h would lose its digits
        // in float rounding, a larger one would stray from the true tangent, and the tolerance of
        // 2e-3 covers what is left.
        const float h = 1e-2f;
        const glm::vec3 slope =
            (CatmullRom::Calc(a, b, c, d, 0.4f + h, tau) - CatmullRom::Calc(a, b, c, d, 0.4f - h, tau)) /
            (2 * h);
        const glm::vec3 tangent = CatmullRom::CalcDerivative(a, b, c, d, 0.4f, tau);
        for (int axis = 0; axis < 3; ++axis) EXPECT_NEAR(slope[axis], tangent[axis], 2e-3);
    }
}

}  // namespace
}  // namespace velmora::util
