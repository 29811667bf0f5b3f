/*
 * Requests changes of the game's state and then follows both the state and the loaded scene, which
 * don't change at the same moment: the state follows in the next frame, or at once if no scene has
 * to be loaded, and the scene only when the curtain is black. Values for the next scene wait in
 * InterSceneContext until they are used or the change is refused. The last test needs no game and
 * drives a loading bar in a world of its own.
 */
#include "boot/StartedGame.h"
#include "core/lifecycle/ClearScene.h"
#include "core/lifecycle/LoadingBar.h"
#include "core/scene/InterSceneContext.h"
#include "core/time/TimeManager.h"
#include "engine/Template.h"
#include "engine/ui/Rectangle.h"
#include "ui/CanvasFader.h"

namespace velmora {
namespace {

using enum LifecycleState;
using util::InterSceneContext;

struct SceneChange : StartedGame {
    // So each test starts in the state Level with the scene "main".
    SceneChange() { ConsentAndPlay(); }
};

TEST_F(SceneChange, OnlyAllowedTransitionsAreMade) {
    // None of the three may follow Level, so state and scene are the same after some frames.
    Life().switchState(Level);
    Life().switchState(Boot);
    Life().switchState(NewGame);
    Frames(3);
    EXPECT_EQ(State(), Level);
    EXPECT_TRUE(log.Has("Not allowed transition from Level -> Level"));
    EXPECT_EQ(world.SceneName(), "main");
}

/// A second restore would still run while the restored game is played already, and keep it from being saved.
TEST_F(SceneChange, TwoTapsAtOnceStartOnlyOneTransition) {
    Life().switchState(SyncDown);
    Life().switchState(SyncDown);
    Life().switchState(Hangar);
    Until([&] { return world.SceneName() == "syncDownScene"; });
    // A Ref becomes empty when its object is destroyed, so it tells a scene that stayed from one
    // that was loaded again under the same name.
    const engine::Ref<engine::Object> restore = world.FindObject("Waiting");
    Frames(20);
    EXPECT_EQ(State(), SyncDown);
    EXPECT_EQ(world.SceneName(), "syncDownScene");
    EXPECT_TRUE(restore) << "the scene was loaded again";
}

/// One message from the support can ask for a restore and for a new start of the level.
TEST_F(SceneChange, ARestoreTakesThePlaceOfALevelThatBeginsAnew) {
    util::ClearScene::LeadTo("main");
    Life().switchState(SyncDown);
    Frames(20);
    EXPECT_EQ(State(), SyncDown);
    EXPECT_EQ(world.SceneName(), "syncDownScene");
}

TEST_F(SceneChange, ARefusedRestoreLeavesNoPasswordBehind) {
    InterSceneContext::Instance().Set(util::SceneKeys::SyncDownPassword, "secret");
    // A restore can't follow Shop. The password must be gone at once, so no frame runs before the
    // check.
    Life().switchState(Shop);
    Life().switchState(SyncDown);
    EXPECT_FALSE(InterSceneContext::Instance().Has(util::SceneKeys::SyncDownPassword));

    Life().switchState(Level);
    InterSceneContext::Instance().Set(util::SceneKeys::SyncDownPassword, "secret");
    // The second way to be refused: the change to Hangar is already under way when the restore is
    // asked for, so Hangar wins.
    Life().switchState(Hangar);
    Life().switchState(SyncDown);
    Frames(3);
    EXPECT_EQ(State(), Hangar);
    EXPECT_FALSE(InterSceneContext::Instance().Has(util::SceneKeys::SyncDownPassword))
        << "the restore was refused, so its password is deleted";
}

TEST_F(SceneChange, APlayerWhoseGameCantBeRestoredIsToldAndGoesOn) {
    InterSceneContext::Instance().Set(util::SceneKeys::SyncAuth, "SESSIONID");  // but there is no backend
    Life().switchState(SyncDown);
    Until([&] { return world.FindObject("NotRestored") != nullptr; });
    // Nothing may go on by itself during these frames. Only the click on Close leads to the level.
    Frames(60);
    EXPECT_EQ(State(), SyncDown) << "the game waits until the message is closed";
    Click("NotRestored/Window/Content/Buttons/Close");
    Until([&] { return State() == Level; });
}

TEST_F(SceneChange, BackInTheRunningLevelNothingIsLoaded) {
    Life().switchState(Shop);
    engine::Object& fromThisScene = *world.FindObject("Level");
    const engine::Ref<engine::Object> level = &fromThisScene;
    Life().switchState(Level);
    EXPECT_EQ(State(), Level) << "the state changes at once when no scene has to be loaded";
    Frames(100);
    EXPECT_TRUE(level);
}

TEST_F(SceneChange, TheSceneChangesBehindTheCurtain) {
    Until([] { return !CanvasFader::Instance()->IsBlocking(); });
    Life().switchState(Hangar);
    EXPECT_EQ(State(), Level) << "the state changes only in the next frame";
    Frames();
    EXPECT_EQ(State(), Hangar);
    // With the frame before, these are 31 frames of a 64th of a second, one short of the half
    // second that the curtain takes.
    Frames(30);
    EXPECT_EQ(world.SceneName(), "main")
        << "the scene changes only when the screen is black, after half a second";
    Until([&] { return world.SceneName() == "clearScene"; });
}

TEST_F(SceneChange, AJumpIsWatchedAndEndsInTheLevel) {
    // Time stands still before the jump, so the jump must run without it, and the new level has to
    // set it back to 1.
    TimeManager::Instance().SetTimeFactor(0);
    Life().switchState(DimensionJump);
    Until([&] { return world.SceneName() == "jumpeffect"; });
    Frames(64 * 5 / 2);
    EXPECT_EQ(State(), DimensionJump) << "the jump is still shown after 2.5 seconds";
    Until([&] { return State() == Level && world.SceneName() == "main"; });
    Frames();
    EXPECT_EQ(TimeManager::Instance().TimeFactor(), 1) << "a new level never stands still";
}

TEST_F(SceneChange, TheClearingSceneFollowsAStateBeforeAScene) {
    InterSceneContext& context = InterSceneContext::Instance();
    // With both keys set, the first visit to the clearing scene uses the state and stays in that
    // scene. The key of the scene is left for the second visit, which uses it up.
    context.Set(util::SceneKeys::ClearSceneNextState, Shop);
    context.Set(util::SceneKeys::ClearSceneNextScene, "main");
    world.LoadScene("clearScene");
    Until([&] { return State() == Shop; });
    EXPECT_EQ(world.SceneName(), "clearScene");
    world.LoadScene("clearScene");
    Until([&] { return world.SceneName() == "main"; });
    EXPECT_FALSE(context.Has(util::SceneKeys::ClearSceneNextScene));
}

TEST(LoadingBarTest, GlidesOnFromWhereItIs) {
    TestPlatform platform;
    engine::Assets assets;
    engine::World world;
    engine::Object& object = engine::Object::Create("Bar");
    LoadingBar& bar = object.Add<LoadingBar>();
    bar.Fill = &engine::Rectangle::Of(engine::Object::Create("Fill", &object));
    bar.FillSize = {100, 10};
    world.RunFrame(1);
    const auto width = [&](float seconds) {
        world.RunFrame(seconds);
        return bar.Fill->Size().x;
    };
    // Half of a bar 100 wide is 50, and half a second covers half of the way, to 25. The new goal
    // of 75 starts from there: half of the remaining 50 leads to 50. The long last frame ends at
    // 75 and not beyond.
    Lifecycle::UpdateProgressBar("Starting ...", 0.5f);
    EXPECT_EQ(width(0.5f), 25);
    Lifecycle::UpdateProgressBar("Starting ...", 0.75f);
    EXPECT_EQ(width(0.5f), 50);
    EXPECT_EQ(width(9), 75);
}

}  // namespace
}  // namespace velmora
