/*
 * Checks that a running fight settles into frames that take no new memory. Twenty flying shots hit
 * twenty animated targets while the world runs; the allocation count is noted after a warm-up and
 * must be unchanged after as many frames again. The hit counter shows that contacts really
 * happened in the measured part.
 */
#include <gtest/gtest.h>

#include "engine/animation/Animation.h"
#include "engine/contacts/Contacts.h"
#include "support/Allocations.h"
#include "support/TestWorld.h"

namespace engine {
namespace {

/// Flies to and fro, and is gone for a while after each hit, as pooled shots are.
struct Shot : Component {
    float speed = 5;
    void OnUpdate() override {
        // Turns one step past the edge: from 20 it goes on to 25, then the next frame flips the
        // speed and brings it back to 20.
        if (std::abs(Owner().Position().z) > 20) speed = -speed;
        Owner().SetPosition(Owner().Position() + vec3(0, 0, speed));
    }
    void OnContact(Collider&, Collider&) override {
        ++hits;
        Owner().SetActive(false);
        Owner().SetActive(true);
        Owner().Teleport({Owner().Position().x, 0, -20});
    }
    static inline int hits = 0;
};

TEST(Memory, AFightAllocatesNothingOnceItRuns) {
    TestWorld test;
    test.Author("animations/Pulse.json",
                R"({ "length": 0.5, "loop": true, "events": [[0.2, "beat"]], "tracks": {
        "scale": [[0, 1], [0.3, 2, "BackOut"]], "rotation.y": [[0, 0], [0.5, 360]],
        "Radius": [[0, 0.5], [0.5, 1]], "Size": [[0, [0, 0, 0]], [0.1, [1, 1, 1]]] } })");
    Layers::Define({"Enemy", "Projectile"});
    Contacts::Define({{"Enemy", "Projectile"}});
    const auto clip = Assets::Load<AnimationClip>("Pulse");
    for (int i = 0; i < 40; ++i) {
        Object& object = Object::Create("object");
        object.SetLayer(1 + i % 2);
        object.Add<Collider>();
        // Integer division puts four objects at each x: 4 to 7 share x = 1, with targets at z = 4
        // and 6 and both shots at -20.
        object.Teleport({i / 4, 0, i % 2 ? -20 : i % 7});
        if (i % 2)
            object.Add<Shot>();
        else
            object.Add<Animation>().Play(clip);
    }
    // Six seconds, or twelve loops of the clip, in which buffers can grow before counting starts.
    for (int i = 0; i < 300; ++i) test.world.RunFrame(0.02f);
    const size_t before = AllocationCount();
    Shot::hits = 0;
    for (int i = 0; i < 300; ++i) test.world.RunFrame(0.02f);
    EXPECT_EQ(AllocationCount(), before);
    EXPECT_GT(Shot::hits, 100);
    Contacts::Define({});
    Layers::Define({});
}

}  // namespace
}  // namespace engine
