/*
 * Scrolls the background towards smaller z in two ways: single objects jump back by a fixed
 * distance, while the four sky planes are placed anew each frame, measured from the first of them.
 * Each has its own base speed, which is multiplied by a factor set from outside. A further
 * component slowly turns its object.
 */
#include "combat/visuals/ScrollingBackground.h"

#include <algorithm>

#include "core/assets/AssetCache.h"
#include "core/time/TimeManager.h"
#include "engine/Platform.h"

namespace velmora {

using engine::Object;
using engine::vec3;

namespace util {

REGISTER_COMPONENT(InfiniteScrolling);

void InfiniteScrolling::OnUpdate() {
    vec3 place = Owner().LocalPosition();
    place.z -= TimeManager::DeltaTime() * speed * speedFactor;
    // The jump is relative, so the overshoot is kept: with minz -10 and addz 100, -10.5 becomes
    // 89.5. Setting a fixed place instead would slowly change the gaps between objects.
    if (place.z < minz) place.z += addz;
    Owner().SetLocalPosition(place);
}

}  // namespace util

REGISTER_COMPONENT(ScrollingBackground);
REGISTER_COMPONENT(ScrollingBackgroundPlane);
REGISTER_COMPONENT(RandomFloating);

void ScrollingBackground::SetSpeed(float factor) {
    for (const auto& part : scrollingObjects)
        if (part) part->SetSpeedFactor(factor);
}

void ScrollingBackgroundPlane::Fields(engine::FieldList& f) {
    f.Required(FIELDS(Plane1, Plane2, Plane3, Plane4, DistZ));
    f(FIELDS(StartZ, MinZ, PositionPerspective, RotationPerspective));
}

void ScrollingBackgroundPlane::Reset() {
    Owner().SetPosition(PositionPerspective);
    Owner().SetRotation(engine::FromEuler(RotationPerspective));
    // Restores the order of the fields, which OnUpdate changes as planes pass.
    planes = {Plane1, Plane2, Plane3, Plane4};
    PlaceBehindFirst(StartZ);
}

void ScrollingBackgroundPlane::PlaceBehindFirst(float firstZ) {
    for (size_t i = 0; i < planes.size(); ++i) {
        Object& plane = planes[i]->Owner();
        vec3 place = plane.LocalPosition();
        // With firstZ 5 and DistZ 20 the planes stand at 5, 25, 45 and 65. As all are derived from
        // the first, rounding cannot open gaps between them over time.
        place.z = firstZ + static_cast<float>(i) * DistZ;
        plane.SetLocalPosition(place);
    }
}

void ScrollingBackgroundPlane::SetMaterials(const WeakMaterialReference& first,
                                            const WeakMaterialReference& second) {
    Reset();
    material1 = AssetCache::Instance().GetObject(first);
    material2 = AssetCache::Instance().GetObject(second);
    // The number of planes is even, so the materials still alternate after one plane has moved to
    // the end.
    for (size_t i = 0; i < planes.size(); ++i)
        planes[i]->SetSharedMaterial(i % 2 == 0 ? material1 : material2);
}

void ScrollingBackgroundPlane::OnUpdate() {
    float firstZ = planes.front()->Owner().LocalPosition().z - TimeManager::DeltaTime() * SpeedFactor * speed;
    if (firstZ < MinZ) {
        // The second plane becomes the first, and it lies DistZ further on: with MinZ -20 and
        // DistZ 20, a first plane at -21 goes to the end, and firstZ becomes -1, where the second
        // plane belongs anyway.
        std::rotate(planes.begin(), planes.begin() + 1, planes.end());
        firstZ += DistZ;
    }
    PlaceBehindFirst(firstZ);
}

void RandomFloating::OnActivate() {
    engine::Random& random = engine::TheRandom();
    for (int axis = 0; axis < 3; ++axis) floatingRotation[axis] = random.Float(-MaxSpeed, MaxSpeed);
}

void RandomFloating::OnUpdate() {
    // Without normalising, rounding errors would add up and distort the object after hours.
    Owner().SetLocalRotation(glm::normalize(Owner().LocalRotation() *
                                            engine::FromEuler(floatingRotation * TimeManager::DeltaTime())));
}

}  // namespace velmora
