/*
 * Finds pairs of colliders whose ways since the last frame cross, remembers them as touches in
 * both colliders, and calls their contact hooks; it also casts rays against the same bodies.
 * FindContacts refreshes the ways and bounds, sorts the bodies along z and sweeps the pairs that
 * overlap. Known pairs get the current step number, those left with an older one end, and new ones
 * then begin in order of time. Hooks run after the measuring and may change colliders, so both
 * phases check again before they act.
 */
#include "engine/contacts/Contacts.h"

#include <algorithm>
#include <array>
#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <tuple>

#include "engine/Log.h"
#include "engine/World.h"

namespace engine {

namespace {

// Entry i holds, as bits, the layers that layer i can touch. Define keeps it symmetric, so testing
// one side of a pair is enough.
std::array<uint32_t, 32> touchingLayers{};

/// Calls a hook of the components on an object, or on the nearest object above it that has such a hook.
template <class Call>
void TellNearest(Collider& own, Call&& call) {
    bool heard = false;
    for (const Object* object = &own.Owner(); object && !heard; object = object->Parent()) {
        const auto& components = object->Components();
        for (size_t i = 0; i < components.size(); ++i) heard |= call(*components[i]);
    }
}

/// The older object of a pair comes first: its list of touches decides which contacts are known, and its
/// hooks are called first.
bool IsFirst(const Collider& one, const Collider& other) { return one.Owner().Id() < other.Owner().Id(); }

}  // namespace

Contacts& Contacts::Current() { return *World::Current().contacts; }

void Contacts::Define(std::initializer_list<std::pair<std::string_view, std::string_view>> pairs) {
    touchingLayers = {};
    for (const auto& [one, other] : pairs) {
        const int a = Layers::Id(one), b = Layers::Id(other);
        if (a < 0 || b < 0) {
            LogError("there is no layer \"" + std::string(a < 0 ? one : other) + "\"");
            continue;
        }
        touchingLayers[a] |= 1u << b;
        touchingLayers[b] |= 1u << a;
    }
}

// ---- finding contacts ----

void Contacts::Add(Collider& collider) { bodies.push_back({&collider}); }

void Contacts::Remove(Collider& collider) {
    std::erase_if(bodies, [&](const Body& body) { return body.collider == &collider; });
    // The list is looked at afresh in each pass, because the other side's OnContactEnd may itself
    // end more of these touches.
    while (!collider.touches.empty()) {
        Collider& other = *collider.touches.back().other;
        collider.touches.back().told = false;  // switched off, so it gets no OnContactEnd
        End(collider, other);
    }
}

void Contacts::FindContacts() {
    // Touches seen again below are stamped with this number, which is how EndOldContacts tells
    // them from stale ones.
    ++step;
    ways.clear();
    for (Body& body : bodies) Follow(body);
    SortBodies();
    begun.clear();
    for (size_t i = 0; i < bodies.size(); ++i) {
        const Body& a = bodies[i];
        // With the bodies in order of lowZ, the first one that starts beyond a.highZ ends the
        // search, as later ones start no nearer.
        for (size_t j = i + 1; j < bodies.size() && bodies[j].lowZ <= a.highZ; ++j) {
            const Body& b = bodies[j];
            // A destroyed owner has no bits in `touches`. That rules out a by itself, but b needs
            // its own test, as only its layer is compared.
            if ((a.touches & b.layer) && b.touches && a.lowX <= b.highX && b.lowX <= a.highX) Meet(a, b);
        }
    }
    EndOldContacts();
    std::sort(begun.begin(), begun.end(), [](const Meeting& a, const Meeting& b) {
        const auto key = [](const Meeting& m) {
            return std::tuple(m.time, m.first->Owner().Id(), m.second->Owner().Id());
        };
        return key(a) < key(b);
    });
    for (const Meeting& meeting : begun) Begin(meeting);
}

void Contacts::Follow(Body& body) {
    Collider& collider = *body.collider;
    const Shape shape = collider.ShapeNow();
    const vec3 motion = collider.start ? shape.center - *collider.start : vec3(0);
    collider.start = shape.center;
    body.way = static_cast<uint32_t>(ways.size());
    ways.push_back({shape, motion});

    const vec3 before = shape.center - motion;
    const vec3 low = glm::min(before, shape.center) - shape.reach;
    const vec3 high = glm::max(before, shape.center) + shape.reach;
    body.lowX = low.x, body.highX = high.x, body.lowZ = low.z, body.highZ = high.z;
    const int layer = collider.Owner().Layer();
    body.layer = 1u << layer;
    body.touches = collider.Owner().IsDestroyed() ? 0 : touchingLayers[layer];
}

void Contacts::SortBodies() {
    // An insertion sort, since the order changes little from frame to frame.
    for (size_t i = 1; i < bodies.size(); ++i) {
        if (bodies[i - 1].lowZ <= bodies[i].lowZ) continue;
        // upper_bound puts the body behind those with an equal lowZ, and the rotation shifts the
        // larger ones up by one.
        const auto place = std::upper_bound(bodies.begin(), bodies.begin() + i, bodies[i].lowZ,
                                            [](float low, const Body& body) { return low < body.lowZ; });
        std::rotate(place, bodies.begin() + i, bodies.begin() + i + 1);
    }
}

void Contacts::Meet(const Body& a, const Body& b) {
    if (&a.collider->Owner() == &b.collider->Owner()) return;
    // Only the relative motion counts, so b is held still at its old place and a moves for both.
    // If a goes 3 along x and b goes -1, the sweep is 4 long, and a touch after 1 gives the time
    // 0.25.
    const vec3 way = ways[a.way].motion - ways[b.way].motion;
    const float length = glm::length(way);
    Shape from = ways[a.way].shape, to = ways[b.way].shape;
    from.center -= ways[a.way].motion;
    to.center -= ways[b.way].motion;
    const auto gone = SweepDistance(from, length > 0 ? way / length : vec3(0), length, to);
    if (!gone) return;

    Collider *first = a.collider, *second = b.collider;
    if (!IsFirst(*first, *second)) std::swap(first, second);
    // The step is stamped only in the older object's list. The younger one's entry goes stale,
    // which is why EndOldContacts asks IsFirst.
    if (Collider::Touch* known = first->FindTouch(*second))
        known->step = step;
    else
        begun.push_back({first, second, first->starts, second->starts, length > 0 ? *gone / length : 0});
}

void Contacts::EndOldContacts() {
    ended.clear();
    // The pairs are collected before one is ended, since End changes the lists walked here and its
    // hooks can add or remove bodies.
    for (const Body& body : bodies) {
        Collider& first = *body.collider;
        for (const Collider::Touch& touch : first.touches)
            if (touch.step != step && IsFirst(first, *touch.other))
                ended.push_back({&first, touch.other, first.starts, touch.other->starts, 0});
    }
    // An earlier hook in this loop may have ended the pair already.
    for (const Meeting& old : ended)
        if (old.first->FindTouch(*old.second)) End(*old.first, *old.second);
}

// ---- reporting contacts ----

void Contacts::Begin(const Meeting& meeting) {
    Collider &first = *meeting.first, &second = *meeting.second;
    // The meeting was recorded before the hooks ran. A collider that is off, destroyed or has
    // another count of starts by now no longer counts as the one that was measured.
    const auto isHere = [](const Collider& collider, uint32_t starts) {
        return collider.IsActive() && !collider.Owner().IsDestroyed() && collider.starts == starts;
    };
    if (!isHere(first, meeting.firstStarts) || !isHere(second, meeting.secondStarts)) return;

    // Both lists are filled before the first call. The first side is marked as told already, so it
    // gets OnContactEnd if its own hook ends the contact.
    first.touches.push_back({&second, step, true});
    second.touches.push_back({&first, step});
    TellBegin(first, second);
    if (Collider::Touch* touch = second.FindTouch(first)) {
        touch->told = true;
        TellBegin(second, first);
    } else if (isHere(second, meeting.secondStarts)) {
        // The first one was switched off in its OnContact. The second one was touched all the same.
        TellBegin(second, first);
        TellEnd(second, first);
    }
}

void Contacts::End(Collider& first, Collider& second) {
    const auto forget = [](Collider& collider, const Collider& other) {
        Collider::Touch* touch = collider.FindTouch(other);
        const bool told = touch->told;
        *touch = collider.touches.back();
        collider.touches.pop_back();
        return told;
    };
    // Both sides forget the contact before a hook runs, so a hook that ends contacts doesn't find
    // this one half removed.
    const bool firstKnows = forget(first, second), secondKnows = forget(second, first);
    if (firstKnows) TellEnd(first, second);
    if (secondKnows) TellEnd(second, first);
}

void Contacts::TellBegin(Collider& own, Collider& other) {
    TellNearest(own, [&](Component& component) {
        // The flag is read again after the call: if it was cleared meanwhile, the component
        // doesn't count as having heard, and the search goes on to the parent.
        if (!component.active || component.doomed || !component.hasContact) return false;
        component.OnContact(own, other);
        return component.hasContact;
    });
}

void Contacts::TellEnd(Collider& own, Collider& other) {
    TellNearest(own, [&](Component& component) {
        if (!component.active || component.doomed || !component.hasContactEnd) return false;
        component.OnContactEnd(own, other);
        return component.hasContactEnd;
    });
}

// ---- ray casts ----

template <class Visit>
void Contacts::VisitHits(const vec3& from, const vec3& direction, float length, uint32_t layers,
                         Visit&& visit) const {
    const float size = glm::length(direction);
    // The length applies to the normalised direction: (0, 0, 2) with length 10 reaches 10 units,
    // not 20. A zero or NaN direction hits nothing.
    if (!(size > 0)) return;
    const vec3 way = direction / size;
    const Shape point{from};
    for (const Body& body : bodies) {
        const Object& object = body.collider->Owner();
        if (object.IsDestroyed() || !(layers >> object.Layer() & 1)) continue;
        if (const auto gone = SweepDistance(point, way, length, body.collider->ShapeNow()))
            visit(*body.collider, *gone, from + way * *gone);
    }
}

std::optional<RayHit> Contacts::RayCast(const vec3& from, const vec3& direction, float length,
                                        uint32_t layers) const {
    std::optional<RayHit> nearest;
    VisitHits(from, direction, length, layers, [&](Collider& collider, float distance, const vec3& point) {
        // The bodies come in no order along the ray, so each hit is compared; of equal distances
        // the first one visited stays.
        if (!nearest || distance < nearest->distance) nearest = {&collider, distance, point};
    });
    return nearest;
}

void Contacts::RayCastAll(const vec3& from, const vec3& direction, float length, uint32_t layers,
                          std::vector<RayHit>& hits) const {
    hits.clear();
    VisitHits(from, direction, length, layers, [&](Collider& collider, float distance, const vec3& point) {
        hits.push_back({&collider, distance, point});
    });
    std::sort(hits.begin(), hits.end(), [](const RayHit& a, const RayHit& b) {
        return std::tuple(a.distance, a.collider->Owner().Id()) <
               std::tuple(b.distance, b.collider->Owner().Id());
    });
}

}  // namespace engine
