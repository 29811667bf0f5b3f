/*
 * Registers colliders with Contacts while they are active and gives their shape in the world,
 * worked out afresh from the object's matrix at each call.
 */
#include "engine/contacts/Collider.h"

#include <algorithm>
#include <glm/geometric.hpp>

#include "engine/contacts/Contacts.h"

namespace engine {

REGISTER_COMPONENT(Collider);

void Collider::Fields(FieldList& f) { f(FIELDS(Radius, Size, Center)); }

bool Collider::Overlaps(const Collider& other) const {
    // A sweep of no length finds a hit just where the two already meet.
    return SweepDistance(ShapeNow(), vec3(0), 0, other.ShapeNow()).has_value();
}

void Collider::OnActivate() {
    start.reset();
    ++starts;
    Contacts::Current().Add(*this);
}

void Collider::OnDeactivate() { Contacts::Current().Remove(*this); }

void Collider::RestartSweep() {
    start = Position();
    ++starts;
}

Collider::Touch* Collider::FindTouch(const Collider& other) {
    const auto found = std::find_if(touches.begin(), touches.end(),
                                    [&](const Touch& touch) { return touch.other == &other; });
    return found == touches.end() ? nullptr : &*found;
}

Shape Collider::ShapeNow() const {
    const mat4& matrix = Owner().Matrix();
    Shape shape;
    shape.center = vec3(matrix * vec4(Center, 1));
    float scale = 0, core = 0;
    for (int i = 0; i < 3; ++i) {
        const vec3 axis(matrix[i]);
        shape.arms[i] = axis * (Size[i] / 2);
        core += glm::dot(shape.arms[i], shape.arms[i]);
        // Holds the squared length of the longest axis; a ball can't stretch unevenly, so its
        // radius follows the largest scale.
        scale = std::max(scale, glm::dot(axis, axis));
    }
    shape.radius = Radius * std::sqrt(scale);
    // Unscaled, radius 0.5 with size 4 along one axis reaches 0.5 + 2 = 2.5 from the centre.
    shape.reach = shape.radius + std::sqrt(core);
    return shape;
}

}  // namespace engine
