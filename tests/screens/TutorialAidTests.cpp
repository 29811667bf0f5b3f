/*
 * Checks the aids that lead a beginner through the game: messages, the gray-out around a button,
 * the tap hint and the target marker, and how they give way to menus. The fixture loads the menu
 * layer into a test world, and each case adds the other layers it needs before it asks for their
 * controllers. Cases then push screens, run frames of an eighth of a second and look at
 * visibility, position, the back key and the time factor. The controllers and the time manager are
 * shared, so the order of pushing, popping and setting the time matters.
 */
#include <gtest/gtest.h>

#include "core/BackKey.h"
#include "core/conditions/ConditionWorld.h"
#include "core/time/TimeManager.h"
#include "engine/Template.h"
#include "engine/graphics/Camera.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Interface.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Statistics.h"
#include "rules/GameProgressManager.h"
#include "rules/TutorialManager.h"
#include "support/TestWorld.h"
#include "ui/MenuPause.h"
#include "ui/OpenScreen.h"
#include "ui/ScreenController.h"
#include "ui/TouchTutorial.h"
#include "ui/TutorialGrayOut.h"
#include "ui/TutorialPopup.h"
#include "ui/TutorialTargetMarker.h"
#include "ui/WarningOverlays.h"

using engine::AlphaGroup;
using engine::Assets;
using engine::Callback;
using engine::Object;
using engine::Rectangle;
using engine::Template;

namespace velmora {
namespace {

// The world, the database and the tutorial manager are members, so they exist before the
// constructor's body creates the menu layer, and they outlive each test's own code.
struct TutorialAids : testing::Test {
    TutorialAids() {
        // The folder has to be set before the first asset is loaded, which happens on the next
        // line.
        engine::Platform::Current().assetFolder = SOURCE_DIR "/assets";
        Assets::Load<Template>("screens/layers/Menu")->Instantiate();
        TimeManager::Instance().SetTimeFactor(1);
    }
    // For checks on how often something calls back. The callback refers to the fixture, so it must
    // not run after the test has ended.
    Callback<> Count() {
        return Callback<>::Do([this] { ++calls; });
    }

    TestWorld test;
    transaction::TransactionDBManager database;
    TutorialManager tutorial;
    int calls = 0;
};

TEST_F(TutorialAids, AMessageIgnoresTapsThatComeTooEarly) {
    Assets::Load<Template>("screens/layers/Tutorial")->Instantiate();
    ScreenController& layer = *ScreenController::TutorialInstance();
    const auto config = std::make_shared<TutorialPopup::Config>();
    config->ClickCallback = Count();
    layer.PushScreen(Assets::Load<Template>("screens/TutorialMessage"), config);
    auto& popup = *static_cast<TutorialPopup*>(layer.CurrentScreen());
    test.RunFrames(4);
    popup.ClickCatcher->Click();
    EXPECT_EQ(calls, 0) << "a tap half a second after the message opened is too early";
    // Two more frames make 0.75 seconds since the opening. The message now accepts an answer, and
    // the back key counts as one.
    test.RunFrames(2);
    EXPECT_TRUE(BackKey::Press());
    EXPECT_EQ(calls, 1);
    // The message has had its answer, so a further tap must not call back again.
    popup.ClickCatcher->Click();
    EXPECT_EQ(calls, 1);

    // The reference tells whether the object still exists. It is taken before the pop, because
    // popup itself must not be used once the object is destroyed.
    const engine::Ref<Object> object = &popup.Owner();
    bool gone = false;
    layer.PopScreen(Callback<>::Do([&] { gone = true; }));
    EXPECT_FALSE(gone) << "the message fades out before PopScreen calls back";
    // Twelve frames are 1.5 seconds, enough for the fade to end, the callback to run and the
    // object to be destroyed.
    test.RunFrames(12);
    EXPECT_TRUE(gone);
    EXPECT_FALSE(object);
    // Press returns false when nothing takes the key, so the closed message has left no handler
    // behind.
    EXPECT_FALSE(BackKey::Press());
}

TEST_F(TutorialAids, AMessageAboutAButtonWaitsForThatButton) {
    Assets::Load<Template>("screens/layers/Tutorial")->Instantiate();
    ScreenController& layer = *ScreenController::TutorialInstance();
    const auto source = Assets::Load<Template>("screens/TutorialButtonMessage");
    // The id is written into the loaded template before the push, so the message made from it
    // knows its button from the start.
    const_cast<TutorialPopup*>(source->Get<TutorialPopup>())->TutorialId = "SHOP";
    const auto config = std::make_shared<TutorialPopup::Config>();
    config->ClickCallback = Count();
    layer.PushScreen(source, config);
    auto& popup = *static_cast<TutorialPopup*>(layer.CurrentScreen());
    // With the catcher off, a tap just anywhere can't answer this message.
    EXPECT_FALSE(popup.ClickCatcher->IsActive());
    test.RunFrames(10);
    EXPECT_TRUE(BackKey::Press()) << "the message blocks the back key";
    EXPECT_EQ(calls, 0);
    tutorial.SimulateButtonClick("SHOP");
    // The second click must not count: the message calls back once, however often its button is
    // pressed.
    tutorial.SimulateButtonClick("SHOP");
    EXPECT_EQ(calls, 1);
}

/// The menu was opened by a finger that was down when the lesson began, or by the back key, which asks
/// whether to leave the game.
TEST_F(TutorialAids, ALessonStepsAsideForAMenuThatCoversItsButton) {
    engine::Interface interface;  // finds what lies under a finger
    for (const char* layer : {"Tutorial", "GrayOut"})
        Assets::Load<Template>(std::string("screens/layers/") + layer)->Instantiate();
    // A small HUD with one button. The gray-out and the message both refer to it by the id "SHOP".
    Object& hud = Object::Create("Hud");
    hud.Add<engine::Canvas>();
    Object& control = Object::Create("Control", &hud);
    Rectangle::Of(control).SetSize({200, 100});
    control.Add<engine::Button>();
    control.Add<TutorialAwareUI>().SetTutorialId("SHOP");
    TutorialGrayOut& gray = *TutorialGrayOut::Instance();
    gray.SetObjectId("SHOP", 0, 0, 0, 0);
    gray.FadeIn();
    const auto source = Assets::Load<Template>("screens/TutorialButtonMessage");
    const_cast<TutorialPopup*>(source->Get<TutorialPopup>())->TutorialId = "SHOP";
    ScreenController::TutorialInstance()->PushScreen(source);
    test.RunFrames(8);
    EXPECT_TRUE(gray.Content->Owner().IsActive());
    // This message lies in the tutorial's own layer, above the lesson. It is popped again below,
    // so that the lesson is on top when the menu opens.
    ScreenController::TutorialInstance()->PushScreen(Assets::Load<Template>("screens/TutorialMessage"));
    test.RunFrames(8);
    EXPECT_TRUE(gray.Content->Owner().IsActive())
        << "a full-screen message doesn't count as covering the button";
    ScreenController::TutorialInstance()->PopScreen();
    test.RunFrames(8);

    ScreenController& menus = *ScreenController::MenuInstance();
    const auto menu = std::make_shared<YesNoWarningConfig>();
    // The answer is ignored. The count shows whether a press of the back key closed the menu or
    // went elsewhere.
    menu->ClosedCallback = Callback<bool>::Do([&](bool) { ++calls; });
    OpenScreen(ScreenReference<YesNoWarningConfig>("screens/ExitGameScreen"), menu,
               &YesNoWarningConfig::ClosedCallback);
    test.RunFrames(2);
    EXPECT_FALSE(gray.Content->Owner().IsActive());
    // Looks the screen up on every call, because the lesson is cleared and pushed anew below and
    // an object kept from before would be gone.
    const auto lesson = [] {
        return ScreenController::TutorialInstance()->CurrentScreen()->Get<AlphaGroup>();
    };
    EXPECT_EQ(lesson()->Alpha(), 0);
    // The second half turns the order round: the menu is open already when the lesson is pushed.
    ScreenController::TutorialInstance()->ClearScreens();
    test.RunFrames(8);
    ScreenController::TutorialInstance()->PushScreen(source);
    test.RunFrames(8);
    EXPECT_EQ(lesson()->Alpha(), 0) << "a lesson that begins while a menu is open is hidden";
    EXPECT_TRUE(BackKey::Press());
    EXPECT_EQ(calls, 1) << "the back key goes to the menu, not to the hidden lesson";
    EXPECT_EQ(menus.ScreenCount(), 0);
    // One second after the menu closed, the gray-out is back and time runs at its normal rate.
    test.RunFrames(8);
    EXPECT_TRUE(gray.Content->Owner().IsActive());
    EXPECT_EQ(TimeManager::Instance().TimeFactor(), 1) << "the fight goes on behind the lesson";
    // Now the lesson takes the key. The count stays at 1, since the menu's callback doesn't run a
    // second time.
    EXPECT_TRUE(BackKey::Press());
    EXPECT_EQ(calls, 1);
}

TEST_F(TutorialAids, ARemarkIsHiddenWhileAMenuCoversTheFight) {
    // The second layer is needed because the question whether to leave the game is pushed there at
    // the end, not into the menu layer.
    for (const char* layer : {"Tutorial", "UiFxOverlay"})
        Assets::Load<Template>(std::string("screens/layers/") + layer)->Instantiate();
    ScreenController::TutorialInstance()->PushScreen(Assets::Load<Template>("screens/TutorialHint"));
    const Object& remark = *test.world.FindObject("TutorialHint/Bubble");
    // Every call first runs a second of frames, so the remark has time to hide or return before it
    // is looked at.
    const auto isSeen = [&] {
        test.RunFrames(8);
        return remark.IsActive();
    };
    EXPECT_TRUE(isSeen());
    ScreenController& menus = *ScreenController::MenuInstance();
    menus.PushOverlay(Assets::Load<Template>("overlays/LockedResearch"));
    EXPECT_FALSE(isSeen()) << "the remark is hidden while an overlay is open";
    menus.PopOverlay();
    EXPECT_TRUE(isSeen());
    // The overlay was popped before, so the remark can be hidden here just because of a screen in
    // this other layer.
    ScreenController::UiFxOverlayInstance()->PushScreen(Assets::Load<Template>("screens/ExitGameScreen"));
    EXPECT_FALSE(isSeen()) << "the remark is hidden while the game asks whether to leave it";
}

/// The fight goes on behind the upgrade menu, which can be opened above any other. When it closes, the menu
/// below must stop the game again.
TEST_F(TutorialAids, AMenuThatComesBackStopsTheGame) {
    ScreenController& menus = *ScreenController::MenuInstance();
    menus.PushScreen(Assets::Load<Template>("overlays/BountyRushRuns"));
    menus.PushScreen(Assets::Load<Template>("screens/ExitGameScreen"));
    // Sets by hand the state in which the fight goes on behind the upper menu. Without this the
    // factor could be 0 from the start, and the check after the pop would prove nothing.
    TimeManager::Instance().SetTimeFactor(1);
    menus.PopScreen();
    test.RunFrames(4);
    EXPECT_EQ(TimeManager::Instance().TimeFactor(), 0);
    menus.ClearScreens();
    EXPECT_FALSE(MenuPause::IsMenuOpen());
    menus.PushOverlay(Assets::Load<Template>("overlays/LockedResearch"));
    EXPECT_TRUE(MenuPause::IsMenuOpen()) << "an overlay counts as an open menu, also without a menu below it";
}

TEST_F(TutorialAids, OnlyTheTargetStaysBright) {
    Assets::Load<Template>("screens/layers/GrayOut")->Instantiate();
    Object& control = Object::Create("Control", test.world.FindObject("Menu"));
    Rectangle& place = Rectangle::Of(control);
    // Anchored to the lower left corner and placed by its middle, the control covers 300 ± 100 by
    // 400 ± 50, that is x from 200 to 400 and y from 350 to 450.
    place.SetAnchors({0, 0}, {0, 0});
    place.SetSize({200, 100});
    place.SetAnchoredPosition({300, 400});
    control.Add<TutorialAwareUI>().SetTutorialId("SHOP");

    TutorialGrayOut& gray = *TutorialGrayOut::Instance();
    EXPECT_FALSE(gray.Owner().IsActive());
    // The margins are top, left, right and bottom. The bright area therefore reaches from (180,
    // 310) to (430, 460).
    gray.SetObjectId("SHOP", 10, 20, 30, 40);
    gray.FadeIn();
    test.RunFrames(8);
    EXPECT_EQ(gray.GetState(), TutorialGrayOut::State::On);
    const auto bright = gray.Center->OnScreen();
    EXPECT_EQ(bright.from, engine::vec2(200 - 20, 350 - 40));
    EXPECT_EQ(bright.to, engine::vec2(400 + 30, 450 + 10));
    // The four dark parts must touch the bright one exactly, with neither a gap nor an overlap at
    // its edges.
    EXPECT_EQ(gray.Right->OnScreen().from.x, bright.to.x);
    EXPECT_EQ(gray.Left->OnScreen().to.x, bright.from.x);
    EXPECT_EQ(gray.Top->OnScreen().from.y, bright.to.y);
    EXPECT_EQ(gray.Bottom->OnScreen().to.y, bright.from.y);

    // An id that no control has leaves the bright area where it was.
    gray.SetObjectId("UNKNOWN", 0, 0, 0, 0);
    test.RunFrames();
    EXPECT_EQ(gray.Center->OnScreen().from, bright.from);
    gray.FadeOut();
    test.RunFrames(5);
    // After the fade the whole object is switched off again, as it was before FadeIn.
    EXPECT_FALSE(gray.Owner().IsActive());
}

TEST_F(TutorialAids, IdleBeginnersAreShownToTap) {
    Object& hint = Assets::Load<Template>("overlays/TouchHint")->Instantiate(test.world.FindObject("Menu"));
    const Object& shown = *hint.Find("Hint");
    // 17 frames are a little over two seconds without a touch, enough for the hint to appear.
    test.RunFrames(17);
    EXPECT_TRUE(shown.IsActive());
    // The touch hides the hint at once, without waiting for a frame.
    TouchTutorial::NotifyTouch();
    EXPECT_FALSE(shown.IsActive());
    test.RunFrames(10);
    TimeManager::Instance().SetTimeFactor(0);
    // Twenty frames are 2.5 seconds, longer than the wait that brought the hint up before, so its
    // absence is due to the pause.
    test.RunFrames(20);
    EXPECT_FALSE(shown.IsActive()) << "the hint doesn't appear while the game is paused";
    TimeManager::Instance().SetTimeFactor(1);
    ScreenController::MenuInstance()->PushScreen(Assets::Load<Template>("overlays/BountyRushRuns"));
    EXPECT_TRUE(MenuPause::IsMenuOpen());
    test.RunFrames(20);
    EXPECT_FALSE(shown.IsActive()) << "the hint doesn't appear while a menu is open";
    TimeManager::Instance().SetTimeFactor(0);
    // The event is sent by hand while the menu is still open, so it must not restart time. After
    // PopScreen the same call does.
    TimeManager::Instance().HandleMenuScreenPopEvent();
    test.RunFrames(4);
    EXPECT_EQ(TimeManager::Instance().TimeFactor(), 0) << "the game stays paused while a menu is still open";
    ScreenController::MenuInstance()->PopScreen();
    TimeManager::Instance().HandleMenuScreenPopEvent();
    test.RunFrames(12);
    EXPECT_TRUE(shown.IsActive());
    TouchTutorial::SetSuspended(true);
    test.RunFrames(20);
    EXPECT_TRUE(shown.IsActive()) << "a hint that is shown already stays until the next touch";
    // The touch removes the hint that was left standing. From here on the suspension keeps a new
    // one from appearing.
    TouchTutorial::NotifyTouch();
    test.RunFrames(20);
    EXPECT_FALSE(shown.IsActive()) << "the hint doesn't appear while a lesson suspends it";
}

TEST_F(TutorialAids, TheMarkerFollowsItsTarget) {
    Object& eye = Object::Create("Eye");
    eye.Add<engine::Camera>();
    Object& enemy = Object::Create("Enemy");
    enemy.SetPosition({0, 0, 20});
    Object& ring =
        Assets::Load<Template>("overlays/TargetMarker")->Instantiate(test.world.FindObject("Menu"));
    auto& marker = *ring.Get<TutorialTargetMarker>();
    marker.SetTarget(&enemy);
    // After 0.75 seconds the marker has faded in completely and reached its final scale.
    test.RunFrames(6);
    EXPECT_EQ(ring.Get<AlphaGroup>()->Alpha(), 1);
    EXPECT_EQ(ring.LocalScale().x, 2);
    // A copy, not a reference, because the ring's position changes in the next frame.
    const engine::vec3 before = ring.Position();
    enemy.SetPosition({3, 0, 20});
    test.RunFrames();
    EXPECT_GT(ring.Position().x, before.x);
    // The ring has to lie where the camera projects the enemy's new position, not merely somewhere
    // further right.
    EXPECT_NEAR(ring.Position().x, engine::Camera::Main()->WorldToScreen({3, 0, 20}).x, 0.01f);
    marker.FadeOut(Count());
    // The fade is still running after 0.375 seconds and is over after 0.75. The callback comes
    // once, at its end.
    test.RunFrames(3);
    EXPECT_EQ(calls, 0);
    test.RunFrames(3);
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(ring.Get<AlphaGroup>()->Alpha(), 0);
}

}  // namespace
}  // namespace velmora
