#pragma once

// The endlessly scrolling background of a fight: the sky, and in front of it planets, wrecks, rocks and dust,
// each at its own speed.

#include <array>
#include <vector>

#include "core/config/level/LevelBackgroundConfig.h"
#include "engine/graphics/Visible.h"

namespace velmora {

namespace util {

/// Moves its object towards the camera, and back to the far end once it has passed.
class InfiniteScrolling : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f(FIELDS(minz, addz, speed)); }
    void SetSpeedFactor(float factor) { speedFactor = factor; }

    void OnUpdate() override;

private:
    float minz = 0;  // behind this, the object has passed the camera
    float addz = 0;  // and jumps back by this distance
    float speed = 0;
    float speedFactor = 1;
};

}  // namespace util

/// The planets, wrecks and rocks in front of the sky.
class ScrollingBackground : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f(FIELDS(scrollingObjects)); }
    void SetSpeed(float factor);

private:
    std::vector<engine::Ref<util::InfiniteScrolling>> scrollingObjects;
};

/// The sky: four planes in a row. A plane that has passed the camera moves to the end of the row.
class ScrollingBackgroundPlane : public engine::Component {
public:
    void Fields(engine::FieldList& f);

    /// The materials must be in the asset cache. They alternate along the row.
    void SetMaterials(const WeakMaterialReference& first, const WeakMaterialReference& second);
    void SetBaseSpeed(float value) { speed = value; }
    const std::shared_ptr<engine::Material>& Material1() const { return material1; }
    const std::shared_ptr<engine::Material>& Material2() const { return material2; }

    float SpeedFactor = 1;

    void OnCreate() override { Reset(); }
    void OnUpdate() override;

private:
    using Plane = engine::Ref<engine::MeshRenderer>;

    void Reset();
    void PlaceBehindFirst(float firstZ);

    Plane Plane1, Plane2, Plane3, Plane4;
    float StartZ = 0;
    float MinZ = 0;
    float DistZ = 0;
    engine::vec3 PositionPerspective{0};
    engine::vec3 RotationPerspective{0};  // in degrees

    std::array<Plane, 4> planes;  // in the order in which they pass
    float speed = 0;
    std::shared_ptr<engine::Material> material1;
    std::shared_ptr<engine::Material> material2;
};

/// Rotates its object slowly about a random axis, chosen each time the object becomes active.
class RandomFloating : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f(FIELDS(MaxSpeed)); }

    float MaxSpeed = 5;  // degrees a second

    void OnActivate() override;
    void OnUpdate() override;

private:
    engine::vec3 floatingRotation{0};
};

}  // namespace velmora
