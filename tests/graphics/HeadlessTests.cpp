// The engine's graphics classes in a program without a window.

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/graphics/Camera.h"
#include "engine/graphics/Graphics.h"
#include "engine/graphics/ParticleSystem.h"
#include "engine/graphics/TrailRenderer.h"
#include "support/TestPlatform.h"

using namespace engine;

namespace {

// A world with the graphics system in it but no window. The members are declared in the order of
// their use, so the world is destroyed first, while graphics, assets and platform still exist.
class Headless : public testing::Test {
protected:
    Headless() { world.Add(graphics); }
    // The screen size is shared by the whole program, so a changed size would leak into the next
    // test.
    ~Headless() override { Screen::SetSize({1080, 1920}); }

    // `turned` holds degrees around x, y and z: {60, 0, 0} makes the camera look down steeply.
    Camera& AddCamera(const vec3& place, const vec3& turned) {
        Object& object = Object::Create("Camera");
        object.SetPosition(place);
        object.SetRotation(FromEuler(turned));
        return object.Add<Camera>();
    }

    TestPlatform platform;
    Assets assets;
    Graphics graphics;
    World world;
};

void ExpectNear(const vec3& a, const vec3& b, float off = 0.01f) {
    EXPECT_LT(glm::distance(a, b), off) << b.x << " " << b.y << " " << b.z;
}

/// How many frames of that length the effect plays.
int FramesOf(const ParticleEffect& effect, float frame) {
    // A state without a world is enough: the effect is the description, the state its playing. The
    // limit of 10000 frames ends the count for an effect that never stops. The frame in which it
    // ends is counted too.
    ParticleSystemState state;
    state.Play();
    int frames = 0;
    while (state.IsPlaying() && frames < 10000) state.Advance(effect, frame, mat4(1)), ++frames;
    return frames;
}

}  // namespace

TEST_F(Headless, TheCameraKnowsWhereThingsAre) {
    Screen::SetSize({1080, 1920});
    Camera& camera = AddCamera({0, 40, -10}, {60, 0, 0});
    EXPECT_EQ(Camera::Main(), &camera);
    // A point straight ahead must land in the middle of the picture, with its distance of 20 as
    // depth: 0.5 of 1080 by 1920 is (540, 960).
    const vec3 ahead = camera.Owner().Position() + camera.Owner().Forward() * 20.0f;
    ExpectNear(camera.WorldToViewport(ahead), {0.5f, 0.5f, 20});
    ExpectNear(camera.WorldToScreen(ahead), {540, 960, 20}, 0.1f);
    // 270 / 1080 = 0.25 and 1440 / 1920 = 0.75, while the depth passes through unchanged.
    ExpectNear(camera.ScreenToViewport({270, 1440, 5}), {0.25f, 0.75f, 5});

    // x grows to the right, z to the top.
    EXPECT_GT(camera.WorldToViewport({5, 0, 12}).x, 0.6f);
    EXPECT_GT(camera.WorldToViewport({0, 0, 20}).y, camera.WorldToViewport({0, 0, 10}).y);
    // What lies behind never counts as seen.
    const vec3 behind =
        camera.WorldToViewport(camera.Owner().Position() - camera.Owner().Forward() * 5.0f + vec3(1, 0, 0));
    // Dividing by a negative depth would mirror the point to the other side of the picture, where
    // it could look visible. A result beyond 1 keeps it outside.
    EXPECT_GT(behind.x, 1);

    // There and back: a ray through a viewport point meets the ground at y = 0, and that place
    // must project to the same point. The depth is dropped because the corners have none.
    for (const vec2 corner : {vec2(0, 0), vec2(1, 0), vec2(0.3f, 0.9f)}) {
        const auto ground = camera.ViewportRay(corner).MeetGround();
        ASSERT_TRUE(ground);
        EXPECT_NEAR(ground->y, 0, 0.01f);
        ExpectNear(vec3(vec2(camera.WorldToViewport(*ground)), 0), vec3(corner, 0));
    }
    // Starts above the ground and points up, so there is no meeting point. The extra parentheses
    // keep the commas from splitting the macro's argument.
    EXPECT_FALSE((Camera::Ray{{0, 1, 0}, {0, 1, 0}}.MeetGround()));

    Camera& over = AddCamera({0, 0, 0}, {0, 0, 0});
    over.Order = -1;
    over.SetEnabled(false);
    // A disabled camera is passed over, even with the lower Order that makes it the main one as
    // soon as it is enabled.
    EXPECT_EQ(Camera::Main(), &camera);
    over.SetEnabled(true);
    EXPECT_EQ(Camera::Main(), &over);
}

TEST_F(Headless, ParticlesPlayUntilTheLastIsGone) {
    ParticleEffect burst;
    burst.Duration = 0.2f;
    burst.Bursts = {{0.1f, 5}};
    burst.Life = {0.5f, 0.5f};
    ParticleEffect silent;
    silent.Duration = 0.3f;
    ParticleEffect atOnce;
    atOnce.Duration = 0;
    atOnce.Bursts = {{0, 5}};
    // The bounds allow a frame or two for rounding. The burst comes at 0.1 s and lives 0.5 s, so
    // it ends after 60 frames of 0.01 s, long after its Duration of 0.2. Without particles the
    // Duration alone counts: 0.3 s is 30 frames. In the last case one frame of 25 s covers birth
    // and death, and nothing may be left over for a second.
    const struct {
        ParticleEffect effect;
        float frame;
        int least, most;
    } cases[] = {
        {burst, 0.01f, 60, 62}, {silent, 0.01f, 30, 31}, {atOnce, 0.01f, 100, 102}, {burst, 25, 1, 1}};
    for (const auto& c : cases) {
        const int frames = FramesOf(c.effect, c.frame);
        EXPECT_GE(frames, c.least);
        EXPECT_LE(frames, c.most);
    }
}

TEST_F(Headless, StoppedParticlesLiveOnAndClearedOnesDont) {
    ParticleEffect fountain;
    fountain.Looping = true;
    fountain.Rate = 100;
    fountain.MostParticles = 30;
    ParticleSystemState state, twin;
    for (ParticleSystemState* one : {&state, &twin}) {
        one->Play();
        // Two seconds at 100 per second would make 200 particles, so the limit of 30 is surely
        // reached.
        for (int i = 0; i < 100; ++i) one->Advance(fountain, 0.02f, mat4(1));
    }
    EXPECT_EQ(state.Particles().size(), 30u);
    // Two states fed the same frames draw the same random numbers, so playing is repeatable and
    // independent of other effects.
    EXPECT_EQ(state.Particles()[7].velocity, twin.Particles()[7].velocity);
    state.Stop();
    // Stop() ends only the making of new particles, and the effect counts as playing while old
    // ones live. Clear() removes those too.
    EXPECT_TRUE(state.IsPlaying());
    state.Advance(fountain, 0, mat4(1));
    EXPECT_TRUE(state.IsPlaying());
    state.Clear();
    EXPECT_FALSE(state.IsPlaying());
}

TEST_F(Headless, AFastFountainLeavesAnEvenTrail) {
    ParticleEffect fountain;
    fountain.Rate = 1000;
    fountain.Speed = {0, 0};
    ParticleSystemState state;
    state.Play();
    state.Advance(fountain, 0.02f, mat4(1));
    mat4 there(1);
    // The fourth column of the matrix is its position: the emitter jumps 10 units within one
    // frame.
    there[3] = {10, 0, 0, 1};
    state.Advance(fountain, 0.02f, there);
    int between = 0;
    for (const auto& particle : state.Particles())
        between += particle.position.x > 2 && particle.position.x < 8;
    // The second frame makes 1000 * 0.02 = 20 particles. Spread along the way, about 12 lie
    // between 2 and 8; born only at the emitter's new place, none would.
    EXPECT_GT(between, 5);
}

TEST_F(Headless, ComponentsFollowTheirObject) {
    Object& object = Object::Create("Effect");
    auto& particles = object.Add<ParticleSystem>();
    particles.Effect.Duration = 0.5f;
    EXPECT_TRUE(particles.IsPlaying());
    // At speed 0 even a frame of 10 seconds doesn't bring the effect closer to its end.
    particles.PlaySpeed = 0;
    world.RunFrame(10);
    EXPECT_TRUE(particles.IsPlaying());
    particles.PlaySpeed = 2;
    // Double speed turns 0.26 s into 0.52 s, just past the Duration of 0.5.
    world.RunFrame(0.26f);
    EXPECT_FALSE(particles.IsPlaying());
    particles.Play();
    object.SetActive(false);
    EXPECT_FALSE(particles.IsPlaying());
    // Activating the object starts the effect again without a call of Play().
    object.SetActive(true);
    EXPECT_TRUE(particles.IsPlaying());
    object.Destroy();
    world.RunFrame(0.02f);
    // A destroyed component must leave the list of visible things, or drawing would reach for an
    // object that is gone.
    EXPECT_TRUE(Visible::All().empty());
}

TEST_F(Headless, ModelsAreReadAndTheirFaultsNamed) {
    Platform other = Platform::Current();
    other.assetFolder = platform.folder;
    PlatformScope scope(other);
    std::filesystem::create_directories(platform.folder + "/models/ship");
    const auto write = [&](const std::string& name, const char* text) {
        std::ofstream(platform.folder + "/models/ship/" + name) << text;
    };
    write("Red.mtl", "newmtl hull\nKd 1 0 0\nKe 0 1 0\n");
    // A negative index counts back from the newest vertex: with four of them, -2 is the third and
    // -1 the fourth. The face with four corners is split into two triangles.
    write("Good.obj",
          "mtllib Red.mtl\nv 0 0 0\nv 2 0 0 1 0 0\nv 2 0 2\nv 0 0 2\nvt 0.5 1\nusemtl hull\nf 1/1 2 -2 -1\n"
          "usemtl glass\nf 1 2 3\nusemtl hull\nf 3 2 1\n");
    write("Bad.obj", "v 0 0 0\nv 1 0 0\nf 1 2 9\ncurve 1\nf 1 2\n");

    const auto good = Assets::Load<Mesh>("ship/Good");
    ASSERT_TRUE(good);
    // Two triangles from the first face and one from each of the others make 4 * 3 = 12 indices.
    EXPECT_EQ(good->triangles.size(), 12u);
    EXPECT_EQ(good->bounds.Size(), vec3(2, 0, 2));
    EXPECT_EQ(std::abs(good->vertices[0].normal.y), 1);
    EXPECT_EQ(good->vertices[0].onTexture, vec2(0.5f, 1));
    // The colour behind the second vertex's position is packed with red in the lowest byte and
    // alpha in the highest.
    EXPECT_EQ(good->vertices[1].color, 0xff0000ffu);
    // "hull" is chosen twice but listed once, so the last face refers to paint 0 again. "glass" is
    // listed although Red.mtl doesn't describe it.
    EXPECT_EQ(good->paintNames, (std::vector<std::string>{"hull", "glass"}));
    EXPECT_EQ(good->vertices.back().paint, 0u);
    ASSERT_TRUE(good->paints && good->paints->Find("hull"));
    EXPECT_EQ(good->paints->Find("hull")->glow, vec3(0, 1, 0));

    EXPECT_FALSE(Assets::Load<Mesh>("ship/Bad"));
    std::string faults;
    for (const Fault& fault : assets.Problems()) faults += std::to_string(fault.line) + " ";
    // Reading goes on after a fault, so one load names them all: index 9 with two vertices, the
    // unknown word "curve", and a face with two corners. The mesh is still refused as a whole.
    EXPECT_EQ(faults, "3 4 5 5 ");
}

TEST_F(Headless, AllModelsLoad) {
    int models = 0;
    const std::string folder = Platform::Current().assetFolder + "/models";
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
        if (file.path().extension() != ".obj") continue;
        const std::string path = std::filesystem::relative(file.path(), folder);
        // Load takes the path below "models" without its extension, as in "ship/Good".
        EXPECT_TRUE(Assets::Load<Mesh>(path.substr(0, path.rfind('.')))) << path;
        ++models;
    }
    // Without this, a folder with no models in it would pass the test.
    EXPECT_GT(models, 2);
    // Reports each fault with its own text, including those in models that loaded all the same.
    for (const Fault& fault : assets.Problems()) ADD_FAILURE() << fault.Text();
}
