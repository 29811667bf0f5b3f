// Measures a frame of a busy fight without drawing: 2,000 moving objects with three components each, 500 of
// them with colliders, of which 300 are shots that fly 3 units a frame; and 100 running animations. For
// comparison, SameStepsInAnArray moves and rotates as many objects without the engine.

#include <benchmark/benchmark.h>

#include "engine/Template.h"
#include "engine/World.h"
#include "engine/animation/Animation.h"
#include "engine/contacts/Contacts.h"
#include "support/Allocations.h"
#include "support/TestPlatform.h"

namespace engine {
namespace {

// The roles are handed out by index: objects 0 to 299 are shots, 300 to 499 are targets, and the
// other 1,500 have no collider. The 100 that play a clip are the first ones, so they are all
// shots.
constexpr int kObjects = 2000, kTargets = 200, kShots = 300, kClips = 100;
constexpr float kFrame = 1 / 60.0f, kEdge = 60;

// Compares squares, which spares the root: the limit is 60 * 60 = 3600, and a distance of exactly
// 60 is still inside.
bool IsOutside(const vec3& position) { return glm::dot(position, position) > kEdge * kEdge; }

struct Mover : Component {
    vec3 step{0};
    void OnUpdate() override {
        const vec3 next = Owner().LocalPosition() + step;
        // Mirrors the current position, not the next one, because the current one is known to be
        // inside. The step is kept: a shot at x = 59 that flies 3 along x would reach 62, so it is
        // put at -59 and goes on to -56. Thus no object leaves the field, however long the
        // benchmark runs.
        if (IsOutside(next))
            Owner().Teleport(-Owner().LocalPosition());
        else
            Owner().SetLocalPosition(next);
    }
};

struct Spinner : Component {
    float Speed = 1;
    void Fields(FieldList& f) { f(FIELDS(Speed)); }
    void OnUpdate() override {
        Owner().SetLocalRotation(Owner().LocalRotation() * glm::angleAxis(Speed * kFrame, vec3(0, 1, 0)));
    }
};

/// Reads the world matrix in each frame, as drawing does.
struct Picture : Component {
    mat4 place{1};
    void OnLateUpdate() override { place = Owner().Matrix(); }
};

struct Fight {
    Fight() {
        Platform::Current().assetFolder = SOURCE_DIR "/bench";
        Layers::Define({"Enemy", "Projectile"});
        Contacts::Define({{"Projectile", "Enemy"}});
        const auto clip = Assets::Load<AnimationClip>("Wobble");
        // The fixed seed gives each run the same fight, so that times can be compared.
        Random random(1);
        for (int i = 0; i < kObjects; ++i) {
            Object& object = Object::Create("object");
            // The farthest corner is about 56.6 from the centre, so each object starts within
            // kEdge.
            object.SetLocalPosition({random.Float(-40, 40), 0, random.Float(-40, 40)});
            const float angle = random.Float(0, 6.283f);
            const bool isShot = i < kShots, isTarget = !isShot && i < kShots + kTargets;
            object.Add<Mover>().step = vec3(std::sin(angle), 0, std::cos(angle)) * (isShot ? 3.0f : 0.1f);
            object.Add<Spinner>();
            object.Add<Picture>();
            if (isShot || isTarget) object.Add<Collider>().Radius = isShot ? 0.2f : 1.0f;
            // The numbers follow the order of the names in Layers::Define above, 1 for Enemy and 2
            // for Projectile, so both places must change together.
            object.SetLayer(isShot ? 2 : isTarget ? 1 : 0);
            if (i < kClips) object.Add<Animation>().Play(clip);
        }
    }
    TestPlatform platform;
    Assets assets;
    World world;
};

void BusyFrame(benchmark::State& state) {
    Fight fight;
    // These frames run before the count is taken, so that what is allocated only at the start
    // isn't blamed on a frame.
    for (int i = 0; i < 200; ++i) fight.world.RunFrame(kFrame);
    const size_t before = AllocationCount();
    for (auto _ : state) fight.world.RunFrame(kFrame);
    state.counters["allocations/frame"] = benchmark::Counter(static_cast<double>(AllocationCount() - before),
                                                             benchmark::Counter::kAvgIterations);
}
BENCHMARK(BusyFrame)->Unit(benchmark::kMillisecond);

void SameStepsInAnArray(benchmark::State& state) {
    struct Thing {
        vec3 position{0}, step{0.1f, 0, 0.2f};
        quat rotation{1, 0, 0, 0};
        mat4 place{1};
    };
    std::vector<Thing> things(kObjects);
    for (auto _ : state) {
        for (Thing& thing : things) {
            // All things start in the centre with a step of about 0.224, so they are mirrored
            // together after some 268 frames.
            const vec3 next = thing.position + thing.step;
            thing.position = IsOutside(next) ? -thing.position : next;
            thing.rotation = thing.rotation * glm::angleAxis(kFrame, vec3(0, 1, 0));
            thing.place = glm::translate(mat4(1), thing.position) * glm::mat4_cast(thing.rotation);
        }
        // Without these two lines the compiler could drop the loop's work, as nobody reads the
        // results.
        benchmark::DoNotOptimize(things.data());
        benchmark::ClobberMemory();
    }
}
BENCHMARK(SameStepsInAnArray)->Unit(benchmark::kMillisecond);

void RayThroughTheFight(benchmark::State& state) {
    Fight fight;
    fight.world.RunFrame(kFrame);
    std::vector<RayHit> hits;
    for (auto _ : state) {
        // The ray runs diagonally at height 0, where all objects move. The mask leaves only the
        // 200 targets to be hit, and the list is reused for each cast.
        Contacts::Current().RayCastAll({-40, 0, -40}, {1, 0, 1}, 1e8f, Layers::Mask({"Enemy"}), hits);
        benchmark::DoNotOptimize(hits.data());
    }
}
BENCHMARK(RayThroughTheFight)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine

BENCHMARK_MAIN();
