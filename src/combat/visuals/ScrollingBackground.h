#pragma once

// What lies below a fight and comes towards the camera without end: the sky, and before it planets, wrecks,
// rocks and dust, each at its own speed.

#include <array>
#include <vector>

#include "core/config/level/LevelBackgroundConfig.h"
#include "engine/graphics/Visible.h"

namespace velmora {

namespace util {

/// Drifts towards the camera and begins anew far away once it has passed.
class InfiniteScrolling : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f("minz", minz), f("addz", addz), f("speed", speed); }
    void SetSpeedFactor(float factor) { speedFactor = factor; }

    void OnUpdate() override;

private:
    float minz = 0;  // it has passed
    float addz = 0;  // and stands so much farther away again
    float speed = 0;
    float speedFactor = 1;
};

}  // namespace util

/// A view that a level's background can show before its sky.
class ScrollingBackground : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f("scrollingObjects", scrollingObjects); }
    void SetSpeed(float factor);

private:
    std::vector<engine::Ref<util::InfiniteScrolling>> scrollingObjects;
};

/// The sky itself: four planes in a row. The one that has passed becomes the last.
class ScrollingBackgroundPlane : public engine::Component {
public:
    void Fields(engine::FieldList& f);

    /// From the asset cache. They take turns along the row.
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

/// Tumbles slowly, each time about another axis.
class RandomFloating : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f("MaxSpeed", MaxSpeed); }

    float MaxSpeed = 5;  // degrees a second

    void OnActivate() override;
    void OnUpdate() override;

private:
    engine::vec3 floatingRotation{0};
};

}  // namespace velmora
