#pragma once

// Finds out, once a frame, which colliders touch, and tells both sides: Component::OnContact when a contact
// begins, OnContactEnd in the first frame in which the two no longer meet. Contacts that began earlier in the
// frame are reported first. A callback may release, destroy or move any object. An object that is switched
// off gets no more calls, and those that touched it get OnContactEnd at once.

#include <initializer_list>
#include <optional>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/contacts/Collider.h"

namespace engine {

struct RayHit {
    Ref<Collider> collider;
    float distance = 0;
    vec3 point{0};
};

class Contacts {
public:
    static Contacts& Current();
    /// Replaces the pairs of layers that can touch. At first there are none.
    static void Define(std::initializer_list<std::pair<std::string_view, std::string_view>> pairs);

    /// The first collider on a ray; a ray that begins inside of one hits it at once. The mask is made with
    /// Layers::Mask; the direction may have any length.
    std::optional<RayHit> RayCast(const vec3& from, const vec3& direction, float length,
                                  uint32_t layers) const;
    /// All colliders on the ray, nearest first. Reuse the list to avoid allocations.
    void RayCastAll(const vec3& from, const vec3& direction, float length, uint32_t layers,
                    std::vector<RayHit>& hits) const;

    void FindContacts();

private:
    friend class Collider;
    /// Where a collider is, and how it came there since the last frame.
    struct Way {
        Shape shape;
        vec3 motion{0};
    };
    /// A collider's bounds and layers, which rule out most pairs that don't touch. The bodies are sorted in
    /// each frame, so they are small.
    struct Body {
        Collider* collider;
        uint32_t way = 0;                                // its index in `ways`
        float lowX = 0, highX = 0, lowZ = 0, highZ = 0;  // bounds of the whole way
        uint32_t layer = 0, touches = 0;                 // as masks
    };
    struct Meeting {
        Collider *first, *second;
        uint32_t firstStarts, secondStarts;
        float time;  // when they met, as a part of the frame
    };

    void Add(Collider& collider);
    void Remove(Collider& collider);
    /// Adds its way since the last frame, and updates its bounds.
    void Follow(Body& body);
    void SortBodies();
    void Meet(const Body& a, const Body& b);
    void EndOldContacts();
    void Begin(const Meeting& meeting);
    void End(Collider& first, Collider& second);
    static void TellBegin(Collider& own, Collider& other);
    static void TellEnd(Collider& own, Collider& other);
    template <class Visit>
    void VisitHits(const vec3& from, const vec3& direction, float length, uint32_t layers,
                   Visit&& visit) const;

    std::vector<Body> bodies;  // by lowZ
    std::vector<Way> ways;     // of this frame
    std::vector<Meeting> begun, ended;
    uint64_t step = 0;
};

}  // namespace engine
