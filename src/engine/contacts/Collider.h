#pragma once

// With a collider an object can be touched, and hit by rays. It is a ball with a radius; a size along one
// axis makes it a capsule, a size along all of them a box with round edges (sharp ones with radius 0).
//
//     "Collider": { "Radius": 1.5 }                                   // ball
//     "Collider": { "Radius": 0.5, "Size": [0, 0, 4] }                // capsule, 5 long in all
//     "Collider": { "Radius": 0, "Size": [3, 1, 2], "Center": [0, 1, 0] }
//
// A moving collider touches everything on its way, however fast it is. Launch objects with Object::Teleport,
// so that the way begins exactly there. Otherwise it begins where the collider is at the first FindContacts
// after the activation. Each FindContacts goes by the object's current layer.

#include <optional>
#include <vector>

#include "engine/Object.h"
#include "engine/contacts/Shape.h"

namespace engine {

class Collider final : public Component {
public:
    void Fields(FieldList& f);

    float Radius = 0.5f;
    vec3 Size{0};
    vec3 Center{0};

    /// The centre, in the world.
    vec3 Position() const { return Owner().ToWorld(Center); }
    /// Whether the two overlap where they are now, whatever their layers.
    bool Overlaps(const Collider& other) const;

    void OnCreate() override { touches.reserve(8); }  // so that a fight allocates nothing
    void OnActivate() override;
    void OnDeactivate() override;

private:
    friend class Contacts;
    friend class Object;
    struct Touch {
        Collider* other;
        uint64_t step;      // the last one in which both touched
        bool told = false;  // whether OnContact was called on this side
    };
    Shape ShapeNow() const;
    void RestartSweep();
    Touch* FindTouch(const Collider& other);

    std::vector<Touch> touches;
    std::optional<vec3> start;  // where it was at the last FindContacts or Teleport since its activation
    uint32_t starts = 0;        // activations and teleports: each cancels contacts that aren't reported yet
};

}  // namespace engine
