/*
 * Plays visual effects frame by frame in a test world and checks what shows: the alpha of a fading
 * tunnel, the place and zoom of a camera, animation in slowed time, and an explosion's return to
 * its pool. A test writes templates as JSON, has the fixture instantiate them, runs frames and
 * compares. A frame lasts an eighth of a second here, so 8 frames make one second, and the
 * expected numbers rest on that. Callbacks add letters to a shared string, which shows whether and
 * in which order they ran.
 */
#include <gtest/gtest.h>

#include "combat/visuals/CameraMover.h"
#include "combat/visuals/Hyperspeed.h"
#include "combat/visuals/SelfReleasingEffect.h"
#include "combat/visuals/TimeAwareEffects.h"
#include "core/pools/PooledObjectManager.h"
#include "core/scene/LayerUtil.h"
#include "core/time/TimeManager.h"
#include "engine/Template.h"
#include "engine/graphics/Graphics.h"
#include "support/TestWorld.h"

using engine::Callback;
using engine::Object;
using engine::Template;
using engine::vec3;
using velmora::util::SplineEasing;

namespace velmora {
namespace {

struct EffectTest : testing::Test {
    // The name is both file name and loading key, so the text must be authored before Load. One
    // frame has passed when the object is handed out.
    Object& Make(const std::string& name, const std::string& text) {
        test.Author("templates/" + name + ".json", text);
        Object& made = engine::Assets::Load<Template>(name)->Instantiate();
        test.RunFrames();
        return made;
    }
    Callback<> Note(char letter) {
        return Callback<>::Do([this, letter] { noted += letter; });
    }

    TestWorld test;
    std::string noted;
};

struct HyperspeedTest : EffectTest {
    HyperspeedTest() {
        Object& tunnel = Make("Tunnel", R"({
            "Hyperspeed": { "FadeSpeed": 1, "Planes": ["Wall"] }, "Wall": { "MeshRenderer": {} } })");
        wall = tunnel.Find("Wall")->Get<engine::MeshRenderer>();
    }
    // The fallback of -1 lies outside the range of a fade, so a missing value can't pass for a
    // transparent wall.
    float Alpha() { return wall->OwnMaterial().GetValue(engine::ShaderValueId("_Alpha"), -1); }

    engine::Ref<engine::MeshRenderer> wall;
};

TEST_F(HyperspeedTest, FadesInHoldsAndFadesOut) {
    Hyperspeed& tunnel = *Hyperspeed::HyperspaceInstance();
    EXPECT_EQ(Hyperspeed::SpeedlinesInstance(), nullptr);
    EXPECT_FALSE(wall->IsEnabled());
    EXPECT_EQ(Alpha(), 0);

    // The wait starts when the fade ends: 8 frames for the fade, then 0.5 seconds, or 4 frames. So
    // 'w' is due in the 12th frame, and not yet after 8 + 3.
    tunnel.FadeIn(false, Callback<>::Do([&] { tunnel.Wait(0.5f, Note('w')); }));
    EXPECT_TRUE(tunnel.Active() && wall->IsEnabled());
    test.RunFrames(8);
    EXPECT_EQ(Alpha(), 1);
    test.RunFrames(3);
    EXPECT_EQ(noted, "");
    test.RunFrames();
    EXPECT_EQ(noted, "w");
    tunnel.FadeOut(true, Note('o'));
    test.RunFrames(2);
    EXPECT_TRUE(tunnel.Active());
    test.RunFrames();
    EXPECT_EQ(noted, "wo");
    EXPECT_FALSE(tunnel.Active() || wall->IsEnabled());
}

TEST_F(HyperspeedTest, TheNextFadeGoesOnWhereTheLastOneWas) {
    Hyperspeed& tunnel = *Hyperspeed::HyperspaceInstance();
    tunnel.FadeOut(false, Note('o'));
    test.RunFrames(1);
    const float reached = Alpha();
    // The bounds make sure that the fade is really under way; at either end, the comparison below
    // would prove little.
    EXPECT_GT(reached, 0.1f);
    EXPECT_LT(reached, 0.9f);
    tunnel.FadeIn(false, Note('i'));
    test.RunFrames();
    EXPECT_NEAR(Alpha(), reached, 0.01f);
    test.RunFrames(8);
    // The interrupted fade must not report its end, so there is no 'o' although more than a second
    // has passed.
    EXPECT_EQ(noted, "i");

    tunnel.FadeOut(false, Note('o'));
    // Killing the transition drops its callback and leaves the tunnel off. Ten frames are longer
    // than the whole fade would take.
    tunnel.KillTransition();
    test.RunFrames(10);
    EXPECT_EQ(noted, "i");
    EXPECT_FALSE(tunnel.Active() || wall->IsEnabled());
}

TEST_F(EffectTest, TheCameraMovesAndZooms) {
    Object& rig = Make("Rig", R"({
        "CameraMover": {
            "camera": "Eye", "DefaultPositionPerspective": [0, 10, 0], "ZoomPositionPerspective": [0, 4, 0],
            "RotationPerspective": [90, 0, 0], "DefaultFOVPerspective": 60, "ZoomFOVPerspective": 30 },
        "Eye": { "Camera": {} } })");
    CameraMover& mover = *CameraMover::Instance();
    engine::Camera& eye = *rig.Find("Eye")->Get<engine::Camera>();
    EXPECT_EQ(rig.Position(), vec3(0, 10, 0));
    EXPECT_NEAR(eye.Owner().Forward().y, -1, 1e-6);

    // Targets count from the default position, so y stays 10. Halfway through the linear second, x
    // is 4 of 8.
    mover.TweenToPosition({8, 0, 0}, 1, SplineEasing::Linear);
    test.RunFrames(4);
    EXPECT_EQ(rig.Position(), vec3(4, 10, 0));
    // This is an offset too: 10 + 1 gives y = 11. The running move then replaces it.
    mover.SetPosition({1, 1, 1});
    EXPECT_EQ(rig.Position(), vec3(1, 11, 1));
    test.RunFrames(4);
    EXPECT_EQ(rig.Position(), vec3(8, 10, 0)) << "a move that is under way goes on";

    mover.ZoomIn();
    TimeManager::Instance().SetTimeFactor(0);
    test.RunFrames(8);
    EXPECT_EQ(rig.Position(), vec3(8, 10, 0)) << "the zoom waits while the game's time stands still";
    TimeManager::Instance().SetTimeFactor(1);
    test.RunFrames(8);
    EXPECT_NEAR(rig.Position().y, 4, 1e-4);
    EXPECT_NEAR(eye.FieldOfView, 30, 1e-4);
    mover.ZoomOut();
    test.RunFrames(8);
    EXPECT_NEAR(rig.Position().y, 10, 1e-4);
    EXPECT_NEAR(eye.FieldOfView, 60, 1e-4);
}

TEST_F(EffectTest, EnemiesMoveInTheirOwnTime) {
    util::LayerUtil::DefineLayers();
    // 100 units in 100 seconds: the distance covered equals the clip time that has passed.
    test.Author("animations/Swing.json",
                R"({ "length": 100, "tracks": { "position.x": [[0, 0], [100, 100, "Linear"]] } })");
    const char* const thing = R"({ "layer": "%s",
        "Animation": { "Clip": "Swing", "PlayOnActivation": true }, "ParticleSystem": {},
        "TimeManagerAwareAnimation": { "Clips": ["Swing"] }, "TimeManagerAwareParticles": {} })";
    char text[400];
    std::snprintf(text, sizeof text, thing, "Enemy");
    Object& enemy = Make("Enemy", text);
    std::snprintf(text, sizeof text, thing, "Player");
    Object& player = Make("Player", text);
    // For the enemy both factors multiply, 0.125 * 0.5 = 0.0625, while the player gets just 0.5.
    // Over 8 frames, one second, these are also the distances.
    TimeManager::Instance().SetNonPlayerTimeFactor(0.125f);
    TimeManager::Instance().SetTimeFactor(0.5f);
    test.RunFrames();
    // Both objects have moved before, for different times, so the distances are measured from
    // here.
    const float enemyAt = enemy.LocalPosition().x, playerAt = player.LocalPosition().x;
    test.RunFrames(8);
    EXPECT_NEAR(enemy.LocalPosition().x - enemyAt, 0.0625f, 1e-4);
    EXPECT_NEAR(player.LocalPosition().x - playerAt, 0.5f, 1e-4);
    EXPECT_EQ(enemy.Get<engine::ParticleSystem>()->PlaySpeed, 0.0625f);
    EXPECT_EQ(player.Get<engine::ParticleSystem>()->PlaySpeed, 0.5f);
}

TEST_F(EffectTest, AnExplosionGoesBackToItsPoolWhenItsLastSparkIsGone) {
    engine::Graphics graphics;  // moves the sparks on
    test.world.Add(graphics);
    test.Author("templates/Blast.json", R"({
        "Prefetchable": { "Id": "Blast" }, "SelfReleasingEffect": {},
        "Flash": { "ParticleSystem": { "Bursts": [{ "Count": 3 }], "Duration": 0.1, "Life": [0.2, 0.2] } },
        "Smoke": { "ParticleSystem": { "Bursts": [{ "Count": 3 }], "Duration": 0.1, "Life": [1, 1] } } })");
    const auto blast = engine::Assets::Load<Template>("Blast");
    // The second round plays the released object again. After 7 frames, 0.875 seconds, the flash
    // with its life of 0.2 is over but the smoke with 1 is not; after 12 frames, 1.5 seconds, both
    // are.
    for (int life = 0; life < 2; ++life) {
        const Object& object = *PooledObjectManager::Instance().GetObject(blast);
        test.RunFrames(7);
        EXPECT_TRUE(object.IsActive()) << "the smoke is still there in life " << life;
        test.RunFrames(5);
        EXPECT_FALSE(object.IsActive());
    }
    // Had the second round made a new object, the pool would now hold 2.
    EXPECT_EQ(PooledObjectManager::Instance().FindPool("Blast")->PooledCount(), 1);
}

}  // namespace
}  // namespace velmora
