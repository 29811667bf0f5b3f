/*
 * Exercises small scene components and helpers in a simulated world: one-time animation events,
 * timed destruction, texture scrolling, camera queries, removal of developer tools, achievement
 * pictures and enemy layers. Each test builds its objects in code or from a template written on
 * the spot, then runs frames where a component needs time to act. Where destruction matters, a Ref
 * that has become empty tells that its object is gone.
 */
#include <gtest/gtest.h>

#include "core/scene/AchievementIconUI.h"
#include "core/scene/AnimationEventReceiver.h"
#include "core/scene/CachedCamera.h"
#include "core/scene/LayerUtil.h"
#include "core/scene/ScrollingTexture.h"
#include "core/scene/SelfDestruct.h"
#include "engine/graphics/Visible.h"
#include "support/TestWorld.h"

using engine::Callback;
using engine::Object;

namespace velmora {
namespace {

TEST(SceneScripts, AnAnimationEventIsWaitedForOnce) {
    TestWorld test;
    auto& receiver = Object::Create("door").Add<AnimationEventReceiver>();
    std::string noted;
    // The first "open" runs both waiting callbacks in the order they were added. The one added
    // meanwhile has to wait for the second "open", and the third finds nobody waiting, since a
    // wait is used up by its event.
    receiver.WaitForEvent("open", Callback<>::Do([&] {
                              noted += '1';
                              receiver.WaitForEvent("open", Callback<>::Do([&] { noted += '3'; }));
                          }));
    receiver.WaitForEvent("open", Callback<>::Do([&] { noted += '2'; }));
    receiver.onAnimationEvent("closed");
    EXPECT_EQ(noted, "");
    receiver.onAnimationEvent("open");
    EXPECT_EQ(noted, "12");
    receiver.onAnimationEvent("open");
    receiver.onAnimationEvent("open");
    EXPECT_EQ(noted, "123");
}

TEST(SceneScripts, SelfDestructWaitsForItsTime) {
    TestWorld test;
    const engine::Ref<Object> brief = &Object::Create("brief"), lasting = &Object::Create("lasting");
    // Half a second is not yet over after three test frames but is after the fourth.
    brief->Add<SelfDestruct>().selfdestruct_in = 0.5f;
    // Zero means no time limit, not immediate destruction: the object outlasts more than a hundred
    // frames.
    lasting->Add<SelfDestruct>().selfdestruct_in = 0;
    test.RunFrames(3);
    EXPECT_TRUE(brief);
    test.RunFrames();
    EXPECT_FALSE(brief);
    test.RunFrames(100);
    EXPECT_TRUE(lasting);
}

TEST(SceneScripts, ATextureScrollsOnItsOwnObjectAlone) {
    TestWorld test;
    const auto shared = std::make_shared<engine::Material>();
    auto& seen = Object::Create("river").Add<engine::MeshRenderer>();
    seen.SetSharedMaterial(shared);
    seen.Owner().Add<scrollingtexture>();
    test.RunFrames(10);
    // The offset grows by 0.2 a second and keeps just its fraction, so after 6 seconds 1.2 turns
    // into 0.2. The remainder is taken in double and narrowed afterwards, as the expected value
    // must match to float precision.
    const double heights = test.platform.clock.SinceStart() * 0.2;
    EXPECT_FLOAT_EQ(seen.OwnMaterial().TextureOffset.y, static_cast<float>(heights - std::floor(heights)));
    // Scrolling works on the renderer's own material. Writing to the shared one would move the
    // texture on other objects that use it.
    EXPECT_EQ(shared->TextureOffset.y, 0);
}

TEST(SceneScripts, TheMainCameraTellsWhatIsOnTheScreen) {
    TestWorld test;
    util::CachedCamera cached;
    // Finding no camera must not be remembered, because the one created next has to be found.
    EXPECT_EQ(cached.Main(), nullptr);
    Object& eye = Object::Create("eye");
    auto& camera = eye.Add<engine::Camera>();
    ASSERT_EQ(cached.Main(), &camera);
    eye.SetPosition({0, 50, 0});
    // The camera looks straight down from a height of 50, so the view rays used below meet the
    // ground and their results can be dereferenced.
    eye.SetRotation(engine::LookRotation({0, -1, 0}, {0, 0, 1}));

    struct Case {
        float x, y;  // on the picture, from 0 to 1
        bool visible, gone;
    };
    // Visible means within 0 to 1 on both axes, but an object may be destroyed only beyond a
    // margin, and that margin is far wider at the sides: y = 1.2 is already out, while x = 2.9 is
    // not and 3.1 is. Places between the two limits, such as y = 1.05, are neither visible nor
    // gone.
    for (const Case& place :
         {Case{0.5f, 0.5f, true, false}, Case{0.01f, 0.99f, true, false}, Case{-0.01f, 0.5f, false, false},
          Case{0.5f, 1.05f, false, false}, Case{0.5f, 1.2f, false, true}, Case{0.5f, -0.2f, false, true},
          Case{2.9f, 0.5f, false, false}, Case{3.1f, 0.5f, false, true}, Case{-2.1f, 0.5f, false, true}}) {
        const engine::vec3 ground = *camera.ViewportRay({place.x, place.y}).MeetGround();
        EXPECT_EQ(util::GameUtil::IsVisible(camera, ground), place.visible) << place.x << " " << place.y;
        EXPECT_EQ(util::GameUtil::IsOutOfScreenDestroyable(camera, ground), place.gone)
            << place.x << " " << place.y;
    }
    // Several draws, as a single random position could be inside the picture by luck.
    for (int i = 0; i < 20; ++i) {
        const engine::vec3 random = util::GameUtil::GetRandomScreenPosition(camera);
        EXPECT_NEAR(random.y, 0, 1e-3f);
        EXPECT_TRUE(util::GameUtil::IsVisible(camera, random));
    }

    eye.Destroy();
    // The cache still knows the destroyed camera and must replace it by the new one.
    auto& next = Object::Create("next").Add<engine::Camera>();
    test.RunFrames();
    EXPECT_EQ(cached.Main(), &next);
}

TEST(SceneScripts, DeveloperToolsAreRemovedFromTheScene) {
    TestWorld test;
    test.Author("templates/Aids.json", R"({
        "BotUI": { "Marker": "Marker" }, "MonkeyTest": {}, "ScreenPreviewProxy": {},
        "Marker": { "Rectangle": {} }, "Frames": { "Text": {}, "FpsDisplay": {} },
        "Skip": { "Button": {}, "SkipSectorButton": {} }, "Console": { "DebugConsole": {} } })");
    Object& aids = engine::Assets::Load<engine::Template>("Aids")->Instantiate();
    test.RunFrames(2);
    EXPECT_FALSE(aids.IsDestroyed());
    EXPECT_TRUE(aids.Children().empty());
}

TEST(SceneScripts, AnAchievementShowsItsPicture) {
    TestWorld test;
    test.Author("pictures/Medal.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="8" height="8"/>)");
    // The "." refers to the Image on the same object, which is where the picture is looked up
    // afterwards.
    test.Author("templates/Icon.json", R"({ "Image": {}, "AchievementIconUI": { "image": "." } })");
    AchievementConfig achievement;
    achievement.Sprite = WeakSpriteReference("Medal");
    Object& icon = engine::Assets::Load<engine::Template>("Icon")->Instantiate();
    icon.Get<AchievementIconUI>()->SetConfig(achievement);
    EXPECT_EQ(icon.Get<engine::Image>()->GetSprite(), engine::Assets::Load<engine::Sprite>("Medal"));
}

TEST(SceneScripts, EnemiesAndTheirShotsAreKnownByTheirLayers) {
    TestWorld test;
    engine::Layers::Define({"Player", "Enemy", "EnemyProjectile"});
    Object& object = Object::Create("object");
    std::string enemies;
    for (const char* layer : {"Default", "Player", "Enemy", "EnemyProjectile"}) {
        object.SetLayer(engine::Layers::Id(layer));
        enemies += util::LayerUtil::IsEnemy(object) ? '1' : '0';
    }
    // The digits follow the order of the loop: Default and Player are no enemies, Enemy and
    // EnemyProjectile are.
    EXPECT_EQ(enemies, "0011");
}

}  // namespace
}  // namespace velmora
