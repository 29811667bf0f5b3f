/*
 * Checks pulsing highlights, pulsing warnings and the buttons that a tutorial can block, hide or
 * highlight, on a bare canvas without the HUD. The tests start a pulse or set a tutorial rule, run
 * frames and compare alpha, parent and state. Count supplies callbacks that raise one shared
 * counter, which shows when a pulse regards itself as finished.
 */
#include <gtest/gtest.h>

#include "engine/ui/Canvas.h"
#include "rules/TutorialManager.h"
#include "support/TestWorld.h"
#include "ui/PulsingHighlight.h"
#include "ui/PulsingWarning.h"
#include "ui/TutorialAwareButton.h"

using engine::AlphaGroup;
using engine::Callback;
using engine::Object;

namespace velmora {
namespace {

struct Highlights : testing::Test {
    Highlights() : canvas(Object::Create("Canvas")) { canvas.Add<engine::Canvas>(); }
    Object& Child(const char* name) { return Object::Create(name, &canvas); }
    Callback<> Count() {
        return Callback<>::Do([this] { ++calls; });
    }

    // Members are initialised in the order of their declaration, so the world and the tutorial
    // exist before the constructor creates the canvas.
    TestWorld test;
    TutorialManager tutorial;
    Object& canvas;
    int calls = 0;
};

TEST_F(Highlights, AWarningComesBackWhileItFadesAway) {
    auto& warning = Child("Warning").Add<PulsingWarning>();
    warning.FadeInDuration = warning.WaitDuration = warning.FadeOutDuration = 0.5f;  // 4 frames each
    const auto& alpha = *warning.Get<AlphaGroup>();
    test.RunFrames();
    EXPECT_EQ(alpha.Alpha(), 0);
    warning.Pulse(Count());
    test.RunFrames(5);
    EXPECT_EQ(alpha.Alpha(), 1);
    warning.Pulse(Count());  // it is still to be seen
    // The second pulse starts the waiting time anew at full brightness; five frames later the
    // warning is partly faded.
    test.RunFrames(5);
    const float faded = alpha.Alpha();
    EXPECT_GT(faded, 0);
    EXPECT_LT(faded, 1);
    // A pulse during the fade-out turns it around from the present alpha instead of starting at 0.
    warning.Pulse(Count());
    test.RunFrames();
    EXPECT_GT(alpha.Alpha(), faded);
    EXPECT_EQ(calls, 0);
    // Fade-in, wait and fade-out take 12 frames together, enough for the rest of the third pulse.
    // The callbacks of all three pulses are held back until then and arrive together.
    test.RunFrames(12);
    EXPECT_EQ(calls, 3);
    EXPECT_FALSE(warning.State());

    warning.Endless = true;
    // Forty frames are more than three full rounds. An endless warning has no end to report, so
    // its callback is withheld, whereas the repeating PulsingHighlight in the next test calls back
    // at once.
    warning.Pulse(Count());
    test.RunFrames(40);
    EXPECT_TRUE(warning.State());
    EXPECT_EQ(calls, 3);
}

TEST_F(Highlights, AHighlightMovesToItsLayerAndBack) {
    Object& control = Child("Control");
    auto& place = engine::Rectangle::Of(control);
    // Both anchors lie on the parent's centre, so the size is the 200 by 100 set below and doesn't
    // stretch with the parent. The glow has to keep it when its parent changes.
    place.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    place.SetSize({200, 100});
    Object& glow = Object::Create("Glow", &control);
    auto& highlight = glow.Add<PulsingHighlight>();
    Object& layer = Child("Layer");
    highlight.SetHighlightLayer(&layer);
    highlight.Duration = 0.5f;
    EXPECT_FALSE(glow.IsActive());
    highlight.Pulse(Count());
    EXPECT_EQ(calls, 1) << "a repeating pulse has no end, so it calls back at once";
    EXPECT_FALSE(highlight.State());

    highlight.SetHighlight(true);
    test.RunFrames(3);
    EXPECT_EQ(glow.Parent(), &layer);
    EXPECT_EQ(engine::Rectangle::Of(glow).Size(), place.Size());
    highlight.SetHighlight(false);
    // The control moves while the highlight is off, so the glow must take its place anew when it
    // is switched on, not reuse the earlier one.
    place.SetAnchoredPosition({300, -50});
    highlight.SetHighlight(true);
    test.RunFrames(2);
    EXPECT_EQ(glow.Parent(), &layer);
    EXPECT_EQ(glow.Position(), control.Position()) << "the glow follows its control, which has moved";

    // The glow now hangs under the layer and isn't hidden along with its control, so the highlight
    // has to watch the control and drop its own alpha.
    control.SetActive(false);
    test.RunFrames();
    EXPECT_EQ(glow.Get<AlphaGroup>()->Alpha(), 0) << "nothing pulses over a hidden control";
    control.SetActive(true);
    highlight.SetHighlight(false);
    highlight.OneTimePules = true;
    highlight.Pulse(Count());
    // Six frames outlast the pulse of 0.5 s, or 4 frames. Afterwards the glow returns to its
    // control with its size unchanged.
    test.RunFrames(6);
    EXPECT_EQ(calls, 2);
    EXPECT_EQ(glow.Parent(), &control);
    EXPECT_EQ(engine::Rectangle::Of(glow).Size(), place.Size());

    highlight.OneTimePules = false;
    highlight.SetHighlight(true);
    test.RunFrames(2);
    EXPECT_EQ(layer.Children().size(), 1u);
    // For the same reason destroying the control doesn't reach the glow as a child; it has to be
    // removed from the layer separately.
    control.Destroy();
    test.RunFrames(3);
    EXPECT_TRUE(layer.Children().empty()) << "the glow is destroyed with its control";
}

TEST_F(Highlights, AFlashIsOverWhenItsMenuIsOpenedAgain) {
    Object& menu = Child("Menu");
    auto& flash = Object::Create("Flash", &menu).Add<PulsingHighlight>();
    auto& warning = Object::Create("Warning", &menu).Add<PulsingWarning>();
    flash.OneTimePules = true;
    test.RunFrames();
    flash.Pulse(Count());
    warning.Pulse({});
    test.RunFrames(3);
    menu.SetActive(false);
    test.RunFrames();
    menu.SetActive(true);
    // Read before a frame runs: the reopened menu must not show a leftover of the old pulse in its
    // first picture. The casts give both pointers the common type the list needs.
    for (const Highlight* each : {static_cast<Highlight*>(&flash), static_cast<Highlight*>(&warning)})
        EXPECT_EQ(each->Get<AlphaGroup>()->Alpha(), 0);
    test.RunFrames();
    EXPECT_FALSE(flash.State() || warning.State());
    EXPECT_EQ(calls, 1) << "a callback that waits for the flash's end is called";

    warning.StartAutomatically = true;
    // Two openings show that the automatic start isn't spent after the first.
    for (const int opening : {1, 2}) {
        menu.SetActive(false);
        menu.SetActive(true);
        test.RunFrames();
        EXPECT_TRUE(warning.State()) << opening;
    }
}

TEST_F(Highlights, TheTutorialDecidesWhichTapsArrive) {
    auto& button = Child("Button").Add<TutorialAwareButton>();
    auto& other = Child("Other").Add<TutorialAwareButton>();
    auto& warning = Child("Warning").Add<PulsingWarning>();
    other.HighlightObject = &warning;
    button.SetTutorialId("BUY");
    other.SetTutorialId("SELL");
    test.RunFrames();
    std::string heard;
    button.Clicked += Callback<TutorialAwareButton&>::Do([&](TutorialAwareButton&) { heard += "buy "; });
    other.Clicked += Callback<TutorialAwareButton&>::Do([&](TutorialAwareButton&) { heard += "sell "; });

    tutorial.BlockButtons();
    tutorial.AllowBlockedButton("BUY");
    tutorial.HighlightTutorialUI("SELL", true, true);
    EXPECT_TRUE(warning.State());
    other.Button().Click();
    EXPECT_FALSE(warning.State()) << "a tap on a blocked button still ends its highlight";
    // Both waits are met by one tap. The second one's callback registers a new wait while that tap
    // is still being handled, and its "later" must stay unheard.
    tutorial.WaitForTutorialButton("BUY", Callback<>::Do([&] { heard += "tutorial "; }));
    tutorial.WaitForTutorialButton("BUY", Callback<>::Do([&] {
                                       tutorial.WaitForTutorialButton(
                                           "BUY", Callback<>::Do([&] { heard += "later "; }));
                                   }));
    button.Button().Click();
    // The waits are answered before the button's own listeners, and nothing was heard from the
    // blocked SELL button.
    EXPECT_EQ(heard, "tutorial buy ") << "a wait that begins during a tap isn't ended by the same tap";
    button.SetTutorialId("");
    // The button has given up the id that was allowed, so the block now applies to it and the tap
    // reaches neither its listener nor the pending wait.
    button.Button().Click();
    EXPECT_EQ(heard, "tutorial buy ");
}

TEST_F(Highlights, WhatTheTutorialHidesCatchesNoTaps) {
    Object sample("Shop");
    auto& authored = sample.Add<TutorialAwareButton>();
    authored.SetTutorialId("");
    Object& object = sample.Instantiate(&canvas);
    auto& button = *object.Get<TutorialAwareButton>();
    button.Activation.Conditions.push_back(lookupGameCondition(GameConditionType::Tutorial));
    button.SetTutorialId("SHOP");
    test.RunFrames();
    EXPECT_FALSE(button.IsActivated());
    EXPECT_EQ(object.Get<AlphaGroup>()->Alpha(), 0);
    // An invisible object could still catch touches, so alpha 0 isn't enough: the group must let
    // them through as well.
    EXPECT_FALSE(object.Get<AlphaGroup>()->BlocksTouches);
    EXPECT_FALSE(button.Button().IsEnabled());
    // Takes effect within the call; no frame is needed before the button can be used.
    tutorial.ActivateUI("SHOP");
    EXPECT_TRUE(button.IsActivated());
    EXPECT_TRUE(button.Button().CanUse());
    EXPECT_TRUE(object.Get<AlphaGroup>()->BlocksTouches);

    // Called directly, as on a return to the pool. The id must go with it, or the tutorial would
    // still find a place for SHOP.
    button.onObjectReleased(object);
    EXPECT_EQ(button.TutorialId(), "");
    EXPECT_FALSE(tutorial.GetUIPosition("SHOP"));
}

}  // namespace
}  // namespace velmora
