/*
 * Moves a position along a Catmull-Rom spline by distance, on straight pieces between stored
 * samples. Start resets all state and measures segment 0. Increase then advances currentSample and
 * calls EnterNextSegment at the end of each segment, which has MeasureSegment append the following
 * one on first use. Segments are thus measured strictly in order, so segmentCache[i] is the range
 * of segment i in samples.
 */
#include "script/LazySplineIterator.h"

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "core/easing/CatmullRom.h"
#include "engine/Object.h"

namespace velmora {

using glm::vec3;

void LazySplineIterator::Start(std::span<const vec3> points, int loop, float stepLength, float tension) {
    supportPoints.assign(points.begin(), points.end());
    const int count = static_cast<int>(points.size());
    loopIdx = loop < count ? loop : kNoLoop;
    segmentLength = stepLength;
    tau = tension;
    samples.clear();
    segmentCache.clear();
    currentSegment = 0;
    currentSample = 0;
    approxLength = distanceOnPath = 0;
    pos = points.empty() ? vec3(0) : points.front();
    rotation = {1, 0, 0, 0};
    endReached = count < 2;
    if (endReached) return;

    for (int i = 1; i < count; ++i) approxLength += glm::distance(points[i - 1], points[i]);
    if (IsLoop()) approxLength += glm::distance(points.back(), points[loopIdx]);

    // With 5 points and loopIdx 2, segments 0 to 3 join the points, segment 4 returns to point 2,
    // and segment 5 runs from point 2 to 3 again, now coming from point 4. That makes 6; without a
    // loop there are 4.
    const int segments = IsLoop() ? count + 1 : count - 1;
    size_t needed = 0;
    for (int i = 0; i < segments; ++i)
        needed += 1 + static_cast<size_t>(
                          util::CatmullRom::CountPieces(SupportPoint(i), SupportPoint(i + 1), segmentLength));
    samples.reserve(needed);
    segmentCache.reserve(static_cast<size_t>(segments));
    MeasureSegment(0);
    Place(samples.front().Point, samples.front().Derivative);
}

const vec3& LazySplineIterator::SupportPoint(int index) const {
    const int count = static_cast<int>(supportPoints.size());
    // With 5 points and loopIdx 2, index 5 gives point 2, 7 gives 4 and 8 gives 2 again. Index -1,
    // the predecessor of segment 0, gives point 0.
    if (index >= count) index = IsLoop() ? loopIdx + (index - count) % (count - loopIdx) : count - 1;
    return supportPoints[static_cast<size_t>(std::max(0, index))];
}

void LazySplineIterator::MeasureSegment(int segment) {
    const vec3 &previous = SupportPoint(segment - 1), &start = SupportPoint(segment),
               &end = SupportPoint(segment + 1), &next = SupportPoint(segment + 2);
    float distance = samples.empty() ? 0 : samples.back().DistanceOnPath;
    const size_t first = samples.size();
    const auto keep = [&](const vec3&, const vec3& point, float length, float percentComplete) {
        distance += length;
        samples.push_back({point,
                           util::CatmullRom::CalcDerivative(previous, start, end, next, percentComplete, tau),
                           distance});
        return true;
    };
    // The first sample repeats the place and distance of the previous segment's last one, so
    // interpolation never has to cross from one segment into another.
    keep(start, start, 0, 0);
    util::CatmullRom::Measure(previous, start, end, next, segmentLength, tau, keep);
    segmentCache.push_back({first, samples.size() - 1});
}

void LazySplineIterator::Increase(float distance) {
    distanceOnPath += distance;
    if (endReached) return;
    // Moving forward, this stops only when the next sample of the same segment lies beyond
    // distanceOnPath. So currentSample + 1 is valid below, and pieces of zero length are stepped
    // over, not divided by.
    for (;;) {
        if (currentSample == segmentCache[static_cast<size_t>(currentSegment)].Last) {
            endReached = !EnterNextSegment();
            if (endReached) return;
        } else if (distanceOnPath >= samples[currentSample + 1].DistanceOnPath) {
            ++currentSample;
        } else {
            break;
        }
    }
    const SplinePoint &a = samples[currentSample], &b = samples[currentSample + 1];
    const float part =
        std::clamp((distanceOnPath - a.DistanceOnPath) / (b.DistanceOnPath - a.DistanceOnPath), 0.0f, 1.0f);
    Place(glm::mix(a.Point, b.Point, part), glm::mix(a.Derivative, b.Derivative, part));
}

bool LazySplineIterator::EnterNextSegment() {
    const int count = static_cast<int>(supportPoints.size());
    int next = currentSegment + 1;
    if (!IsLoop() && next >= count - 1) return false;
    if (next > count) {
        // The last segment is the loop's first one again, with a curve that continues smoothly from the
        // loop's end. So continue with the loop's second segment.
        next = loopIdx + 1;
        const float start = samples[segmentCache[static_cast<size_t>(next)].First].DistanceOnPath;
        // If the loop's second segment begins at 30 and the last one ends at 70, a distance of 72
        // becomes 30 + fmod(42, 40) = 32.
        const float round = samples[currentSample].DistanceOnPath - start;
        // A loop whose points coincide has no length, and fmod by 0 would give NaN.
        if (!(round > 0)) return false;
        distanceOnPath = start + std::fmod(distanceOnPath - start, round);
    } else if (next == static_cast<int>(segmentCache.size())) {
        MeasureSegment(next);
    }
    currentSegment = next;
    currentSample = segmentCache[static_cast<size_t>(next)].First;
    return true;
}

void LazySplineIterator::Place(const vec3& position, const vec3& direction) {
    pos = position;
    // A zero derivative has no direction, so the last rotation stays.
    if (glm::dot(direction, direction) > 0) rotation = engine::LookRotation(direction);
}

}  // namespace velmora
