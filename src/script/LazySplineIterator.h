#pragma once

// Moves along a smooth curve through some points, such as the path of an enemy. At the end it stops, or loops
// back to one of the points for ever.
//
// The segment between two points is sampled only when the iterator first reaches it. All memory is allocated
// in Start, and reused by the next Start.

#include <glm/gtc/quaternion.hpp>
#include <glm/vec3.hpp>

#include <span>
#include <vector>

namespace velmora {

class LazySplineIterator {
public:
    static constexpr int kNoLoop = -1;

    LazySplineIterator() = default;  // at its end, until Start is called
    LazySplineIterator(std::span<const glm::vec3> points, int loopIdx, float segmentLength, float tau) {
        Start(points, loopIdx, segmentLength, tau);
    }
    /// The curve is sampled in steps of about segmentLength; tau is the tension of the Catmull-Rom spline. A
    /// loop needs at least one point after the one at loopIdx; without one, the iterator stops at the end.
    void Start(std::span<const glm::vec3> points, int loopIdx, float segmentLength, float tau);
    /// A step beyond the end only sets EndReached and leaves the position unchanged.
    void Increase(float distance);

    bool EndReached() const { return endReached; }
    const glm::vec3& Position() const { return pos; }
    /// Forward is the direction of the curve.
    const glm::quat& Rotation() const { return rotation; }
    /// The sum of the straight distances from point to point.
    float ApproxLength() const { return approxLength; }
    /// The distance along the curve from the start. Each round of a loop begins with the same value again.
    float DistanceOnPath() const { return distanceOnPath; }

private:
    struct SplinePoint {
        glm::vec3 Point;
        glm::vec3 Derivative;
        float DistanceOnPath;
    };
    struct CachedSplineSegment {
        size_t First;  // index into samples
        size_t Last;
    };

    bool IsLoop() const { return loopIdx >= 0; }
    /// An index after the last point continues with the loop's points, or without a loop returns the last
    /// point.
    const glm::vec3& SupportPoint(int index) const;
    void MeasureSegment(int segment);
    bool EnterNextSegment();
    void Place(const glm::vec3& position, const glm::vec3& direction);

    std::vector<glm::vec3> supportPoints;
    int loopIdx = kNoLoop;
    float segmentLength = 1;
    float tau = 0.5f;
    std::vector<SplinePoint> samples;
    std::vector<CachedSplineSegment> segmentCache;
    int currentSegment = 0;
    size_t currentSample = 0;  // the last sample at or before the current position
    float approxLength = 0;
    float distanceOnPath = 0;
    bool endReached = true;
    glm::vec3 pos{0};
    glm::quat rotation{1, 0, 0, 0};
};

}  // namespace velmora
