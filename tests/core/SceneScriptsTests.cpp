#include <gtest/gtest.h>

#include "core/scene/AnimationEventReceiver.h"
#include "core/scene/LayerUtil.h"
#include "core/scene/SelfDestruct.h"
#include "support/TestWorld.h"

using engine::Callback;
using engine::Object;

namespace velmora {
namespace {

TEST(SceneScripts, AnAnimationEventIsWaitedForOnce) {
    TestWorld test;
    auto& receiver = Object::Create("door").Add<AnimationEventReceiver>();
    std::string noted;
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
    brief->Add<SelfDestruct>().selfdestruct_in = 0.5f;
    lasting->Add<SelfDestruct>().selfdestruct_in = 0;
    test.RunFrames(3);
    EXPECT_TRUE(brief);
    test.RunFrames();
    EXPECT_FALSE(brief);
    test.RunFrames(100);
    EXPECT_TRUE(lasting);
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
    EXPECT_EQ(enemies, "0011");
}

}  // namespace
}  // namespace velmora
