#pragma once

// Walks along a smooth curve through some points, such as the way of an enemy. At the end it stops, or
// returns to one of the points and goes round for ever.
//
// A stretch between two points is measured once, when the walk first comes to it. All memory is taken at the
// start, and a walk that is started again uses that of the last one.

#include <glm/gtc/quaternion.hpp>
#include <glm/vec3.hpp>

#include <span>
#include <vector>

namespace velmora {

class LazySplineIterator {
public:
    static constexpr int kNoLoop = -1;

    LazySplineIterator() = default;  // a walk that is over
    LazySplineIterator(std::span<const glm::vec3> points, int loopIdx, float segmentLength, float tau) {
        Start(points, loopIdx, segmentLength, tau);
    }
    /// The curve is measured in steps of about segmentLength; tau says how much it bends. A loop needs two
    /// points behind the one to which it returns.
    void Start(std::span<const glm::vec3> points, int loopIdx, float segmentLength, float tau);
    /// On the frame in which it passes the end, it stays where it was.
    void Increase(float distance);

    bool EndReached() const { return endReached; }
    const glm::vec3& Position() const { return pos; }
    /// Looks ahead, along the curve.
    const glm::quat& Rotation() const { return rotation; }
    /// From point to point, as the crow flies.
    float ApproxLength() const { return approxLength; }
    /// Since the start; in a loop, since the start of this round.
    float DistanceOnPath() const { return distanceOnPath; }

private:
    struct SplinePoint {
        glm::vec3 Point;
        glm::vec3 Derivative;
        float DistanceOnPath;
    };
    struct CachedSplineSegment {
        size_t First;  // among the samples
        size_t Last;
    };

    bool IsLoop() const { return loopIdx >= 0; }
    /// Behind the last point come those of the loop again, or the last one stays.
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
    size_t currentSample = 0;  // at or behind the current place
    float approxLength = 0;
    float distanceOnPath = 0;
    bool endReached = true;
    glm::vec3 pos{0};
    glm::quat rotation{1, 0, 0, 0};
};

}  // namespace velmora
