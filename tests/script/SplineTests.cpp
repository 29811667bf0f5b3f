/*
 * Checks how LazySplineIterator moves along a curve through given points. Increase advances it by
 * a distance, and Position and Rotation tell where it is and where it heads. The loop argument is
 * the index of the point that a round returns to; without one the way ends.
 */
#include <gtest/gtest.h>

#include <glm/geometric.hpp>

#include "script/LazySplineIterator.h"
#include "support/Allocations.h"

namespace velmora {
namespace {

using glm::vec3;

constexpr int kNoLoop = LazySplineIterator::kNoLoop;

// From 9 a step of 5 would pass the length of 10. The step isn't taken, so the position stays at 9
// instead of going on to 10.
TEST(Spline, EndsShortOfItsLastPoint) {
    LazySplineIterator way(std::vector<vec3>{{0, 0, 0}, {0, 0, 10}}, kNoLoop, 1, 0.5f);
    EXPECT_EQ(way.Position(), vec3(0));
    EXPECT_EQ(way.ApproxLength(), 10);
    way.Increase(4);
    EXPECT_NEAR(way.Position().z, 4, 1e-3);
    EXPECT_NEAR((way.Rotation() * vec3(0, 0, 1)).z, 1, 1e-5);
    way.Increase(5);
    const vec3 last = way.Position();
    way.Increase(5);
    EXPECT_TRUE(way.EndReached());
    EXPECT_EQ(way.Position(), last);
}

// Each way is 20 long. If anything were carried over from the first one, another 15 would run past
// the end of the second.
TEST(Spline, BeginsEachNewWayAfresh) {
    LazySplineIterator way;
    for (const float x : {10.0f, -10.0f}) {
        way.Start(std::vector<vec3>{{0, 0, 0}, {x, 0, 0}, {2 * x, 0, 0}}, kNoLoop, 1, 0.5f);
        way.Increase(15);
        EXPECT_NEAR(way.Position().x, 1.5f * x, 1e-3);
        EXPECT_NEAR((way.Rotation() * vec3(0, 0, 1)).x, x / 10, 1e-5);
    }
}

TEST(Spline, GoesRoundForEver) {
    const std::vector<vec3> points{{0, 0, 40}, {10, 0, 30}, {10, 0, 10}, {-10, 0, 10}, {-10, 0, 30}};
    LazySplineIterator way(points, 1, 1, 0.5f);
    // Starts at 100, more than any distance that can occur here, so the first measurement replaces
    // it.
    std::vector<float> nearest(points.size(), 100);
    vec3 before = way.Position();
    for (int i = 0; i < 10000; ++i) {
        way.Increase(0.25f);
        ASSERT_LT(glm::distance(before, way.Position()), 0.3f) << "a leap at step " << i;
        before = way.Position();
        // The first 1000 steps cover 250 units, enough to leave the approach behind. What is
        // measured afterwards are the rounds through points 1 to 4.
        if (i > 1000)
            for (size_t p = 0; p < points.size(); ++p)
                nearest[p] = std::min(nearest[p], glm::distance(points[p], before));
    }
    EXPECT_FALSE(way.EndReached());
    EXPECT_GT(nearest[0], 5);  // passed only once, at the beginning
    for (size_t p = 1; p < points.size(); ++p) EXPECT_LT(nearest[p], 0.5f);
    // A round is roughly 80 long, so going through the rounds one by one would take billions of
    // them.
    way.Increase(1e12f);  // however many rounds that is
    EXPECT_LT(glm::length(way.Position()), 50);
}

// Missing, single and doubled points give stretches without length, where a careless division
// yields NaN. The loop index runs from -1 to one past the last point.
TEST(Spline, TakesWhateverPointsItGets) {
    const std::vector<std::vector<vec3>> ways{
        {}, {{1, 2, 3}}, {{1, 0, 0}, {1, 0, 0}}, {{0, 0, 0}, {0, 0, 0}, {0, 0, 5}, {0, 0, 5}, {0, 0, 9}}};
    for (const auto& points : ways)
        for (int loop = -1; loop <= static_cast<int>(points.size()); ++loop) {
            LazySplineIterator way(points, loop, 1, 0.5f);
            for (int i = 0; i < 100; ++i) way.Increase(0.7f);
            EXPECT_FALSE(glm::any(glm::isnan(way.Position()))) << points.size() << " points, loop " << loop;
            if (loop < 0) {
                EXPECT_TRUE(way.EndReached());
            }
        }
}

// The second Start gets as many points as the first, so it has to do with the memory already held.
TEST(Spline, MovesWithoutAllocatingMemory) {
    std::vector<vec3> points{{0, 0, 60}, {20, 0, 40}, {-20, 0, 30}, {0, 0, 10}};
    LazySplineIterator way(points, 0, 1, 0.5f);
    const size_t before = AllocationCount();
    for (int i = 0; i < 1000; ++i) way.Increase(0.5f);
    way.Start(points, 0, 1, 0.5f);
    way.Increase(100);
    EXPECT_EQ(AllocationCount(), before);
}

}  // namespace
}  // namespace velmora
