/*
 * Drives buttons, lists, toggles, sliders and text fields with simulated touches, and compares
 * what their listeners noted. A test shows a tree of objects, touches it at pixel positions, lets
 * frames pass, and reads the notes. Layouts are written in units, two to a pixel, so the screen of
 * 540 by 960 pixels measures 1080 by 1920 units, and y grows upwards. Taps within a test aren't
 * independent: one that follows soon after another is judged by what the earlier one met, so some
 * tests let the clock run on or drag in between.
 */
#include <SDL_events.h>

#include "engine/ui/AlphaGroup.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/TextField.h"
#include "engine/ui/Toggle.h"
#include "ui-engine/UiTest.h"

namespace engine {
namespace {

struct ControlTest : UiTest {
    /// Adds the button's name to `clicks` whenever it is clicked.
    Button& Listen(Object& object) {
        Button& button = *object.Get<Button>();
        // The closure keeps its own copy of the name, so it doesn't depend on the object, which
        // some tests destroy.
        button.Clicked += Callback<>::Do([this, name = object.Name()] { clicks += name; });
        return button;
    }
    // Reading also empties the record, so each expectation covers just the clicks since the last
    // call. A call whose result is dropped serves to forget them.
    std::string Clicks() { return std::exchange(clicks, {}); }
    std::string clicks;
};

TEST_F(ControlTest, AClickEndsWhereItBegan) {
    Object& root = Show(R"({ "A": { "at": "top 0 100 200 200", "Button": {} },
                             "B": { "at": "bottom 0 100 200 200", "Button": {} } })");
    Object &a = *root.Find("A"), &b = *root.Find("B");
    Listen(a), Listen(b);
    Input& input = Input::Current();
    Tap(Middle(a));
    EXPECT_EQ(Clicks(), "A");

    // Pressed on A and released on B, this is a click for neither.
    Drag(Middle(a), Middle(b));
    EXPECT_EQ(Clicks(), "");
    // The button is 200 units wide, so it reaches 50 pixels to each side of its middle, and 40
    // pixels still lie on it.
    Drag(Middle(a), Middle(a) + vec2(40, 0));
    EXPECT_EQ(Clicks(), "A") << "a finger may move on the button";

    input.PressFinger(1, Middle(a));
    input.PressFinger(2, Middle(b));
    Frame();
    EXPECT_TRUE(a.Get<Button>()->IsPressed() && b.Get<Button>()->IsPressed());
    input.ReleaseFinger(2, Middle(b));
    Frame();
    EXPECT_EQ(Clicks(), "B") << "each finger clicks its own button";
    // Finger 1 still holds A when A is hidden. Its release over B mustn't click B, where the press
    // didn't begin, and A mustn't come back as pressed.
    a.SetActive(false);
    input.ReleaseFinger(1, Middle(b));
    Frame();
    a.SetActive(true);
    EXPECT_FALSE(a.Get<Button>()->IsPressed()) << "hiding a pressed button ends the press";
    EXPECT_EQ(Clicks(), "");

    input.PressFinger(1, Middle(a));
    Frame();
    // Noted while the button exists, because the finger is released there after the button is
    // gone. The release must then reach neither a click nor the destroyed object.
    const vec2 there = Middle(a);
    a.Destroy();
    Frame();
    input.ReleaseFinger(1, there);
    Frame();
    EXPECT_EQ(Clicks(), "");
}

TEST_F(ControlTest, ADisabledButtonStillCoversWhatLiesBelow) {
    Object& root = Show(R"({ "Below": { "Button": {} }, "Above": { "Button": {}, "AlphaGroup": {} } })");
    Listen(*root.Find("Below"));
    Button& above = Listen(*root.Find("Above"));
    AlphaGroup& group = *above.Get<AlphaGroup>();
    const vec2 middle = Middle(root);

    // Three ways to switch the upper button off follow: on the button, on the component, and
    // through its group. Each time the tap must be swallowed, not handed on to the button below.
    above.SetInteractable(false);
    Tap(middle);
    EXPECT_EQ(Clicks(), "");
    above.SetInteractable(true);
    above.SetEnabled(false);
    Tap(middle);
    EXPECT_EQ(Clicks(), "");
    above.SetEnabled(true);
    group.Interactable = false;
    Tap(middle);
    EXPECT_EQ(Clicks(), "");
    group.Interactable = true;
    group.SetAlpha(0);
    Tap(middle);
    EXPECT_EQ(Clicks(), "Above") << "an invisible button can still be tapped";
    // Only this setting lets touches through to what lies below, unlike Interactable or an alpha
    // of 0.
    group.BlocksTouches = false;
    Frame();
    // The taps before this one met the upper button. Without the pause, a tap that now meets the
    // lower one could be dismissed as a hasty second tap.
    platform.clock.Advance(TimeSpan::FromSeconds(1));
    Tap(middle);
    EXPECT_EQ(Clicks(), "Below");
}

TEST_F(ControlTest, ARayMeetsEverythingTouchableFromTheTop) {
    // Picture comes last and has an image but no TouchTarget, so it must be missing from every
    // list below. Ok is found without one, as its button makes it touchable.
    Show(R"({ "Panel": { "TouchTarget": true, "Image": {},
        "Ok": { "at": "center 0 0 200 200", "Button": {}, "Icon": { "Image": {}, "TouchTarget": true } },
        "Picture": { "Image": {} } } })");
    Object& overlay = AddCanvas(5);
    // Covers the lower half of the screen, below y = 480 in pixels. So the ray at 500 misses it
    // and the one at 450 meets it, while both lie on Ok, which reaches from 430 to 530. It has no
    // name of its own and is listed as Node.
    Object& above = Show(R"({ "at": "part 0 0 1 0.5", "TouchTarget": true })", &overlay);
    const auto names = [](vec2 pixel) {
        std::string all;
        for (const Object* hit : Interface::RayCast(pixel)) all += hit->Name() + " ";
        return all;
    };
    EXPECT_EQ(names({270, 500}), "Icon Ok Panel ");
    EXPECT_EQ(names({270, 450}), "Node Icon Ok Panel ") << "the higher canvas first";
    // With a lower order than the first canvas, the same hit moves from the front of the list to
    // its end.
    overlay.Get<Canvas>()->SetOrder(-1);
    EXPECT_EQ(names({270, 450}), "Icon Ok Panel Node ");
    overlay.SetActive(false);
    EXPECT_EQ(names({10, 10}), "Panel ");
    above.Destroy();
}

/// Players tap twice, or drum with a finger. Between two taps something else may have opened under the
/// finger.
TEST_F(ControlTest, ASecondTapIsForWhatTheFirstOneMet) {
    // Gives a step for the table below, which is run later on the tree that is shown for that
    // case.
    const auto show = [](const char* name, bool on) {
        return [=](Object& root) { root.Find(name)->SetActive(on); };
    };
    const auto nothing = [](Object&) {};
    // In pixels. The trembling finger comes down at (290, 450), which is 40 units right of the
    // middle and 60 below it: still on Buy, and also on Pay once the window is open. The other way
    // leads to the middle of Far.
    const vec2 place(270, 480), tremble(20, -30), elsewhere(0, 200);
    // `before` runs ahead of the first tap, and `between` after it but before the next frame. The
    // second tap comes `seconds` after that frame, moved by `way`, and `heard` is the button it
    // must click, or nothing. Waiting 0.4 seconds is enough when the first tap clicked Buy, but
    // not when it met nothing.
    const struct {
        const char* what;
        std::function<void(Object&)> before, between;
        vec2 way;
        double seconds;
        const char* heard;
    } cases[] = {
        {"drumming on one button", nothing, nothing, tremble, 0.1, "Buy"},
        {"a window opens", nothing, show("Window", true), tremble, 0.1, ""},
        {"... a while ago", nothing, show("Window", true), tremble, 0.4, "Pay"},
        {"... below a finger that drums", show("Buy", false), show("Window", true), tremble, 0.4, ""},
        {"... after a long time of loading",
         [&](Object& root) {
             root.Find("Buy")->Get<Button>()->Clicked += Callback<>::Do([&] {
                 // The two seconds pass within the click, before any frame shows the window. So
                 // the wait has to count from the moment when the player can see the window, not
                 // from the first tap.
                 platform.clock.Advance(TimeSpan::FromSeconds(2));
                 show("Window", true)(root);
             });
         },
         nothing, tremble, 0.1, ""},
        {"... after a long time of drawing", nothing,
         [&](Object& root) { show("Window", true)(root), platform.clock.Advance(TimeSpan::FromSeconds(2)); },
         tremble, 0.1, ""},
        {"... but the finger goes elsewhere", nothing, show("Window", true), elsewhere, 0.1, "Far"},
        {"a window closes", show("Window", true), show("Window", false), tremble, 0.1, ""},
        {"a window has passed by", nothing,
         [&](Object& root) { show("Window", true)(root), Frame(), show("Window", false)(root); }, tremble,
         0.1, "Buy"},
        {"another button in its place", nothing,
         [&](Object& root) { show("Buy", false)(root), show("Finish", true)(root); }, tremble, 0.1, ""},
        {"another offer on the same button", nothing,
         [&](Object& root) { show("Buy", false)(root), show("Buy", true)(root); }, tremble, 0.1, ""},
        {"the list moves up", nothing,
         [&](Object& root) {
             show("Buy", false)(root);
             // Brings Next to the middle, where Buy was. It existed at the first tap, but lay
             // elsewhere, so the second tap mustn't click it.
             Rectangle::Of(*root.Find("Next")).SetAnchoredPosition({0, 0});
         },
         tremble, 0.1, ""},
        {"letters, one after the other", nothing, show("Buy", false), {0, -100}, 0.1, "Next"},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.what);
        // Each case runs twice, the second time with an additional tap in the corner. That tap
        // mustn't make the game forget what the first one met, so the same result is expected.
        for (const int otherFinger : {0, 1}) {
            Object& root = Show(R"({ "Buy": { "at": "center 0 0 300 300", "Button": {} },
                "Finish": { "at": "center 0 0 300 300", "active": false, "Button": {} },
                "Next": { "at": "center 0 -320 300 300", "Button": {} },
                "Window": { "active": false, "TouchTarget": true,
                            "Pay": { "at": "center 100 -100 180 180", "Button": {} },
                            "Far": { "at": "center 0 400 180 180", "Button": {} } } })");
            // This has to reach hidden buttons too, since Pay and Far lie in a window that is
            // closed at first.
            for (Button* button : root.GetAllInChildren<Button>()) Listen(button->Owner());
            test.before(root);
            Tap(place);
            test.between(root);
            Frame();  // the player sees it
            if (otherFinger) Tap({10, 10});
            platform.clock.Advance(TimeSpan::FromSeconds(test.seconds));
            // Drops what the first tap and the one in the corner have clicked, so that only the
            // second tap is judged.
            Clicks();
            Tap(place + test.way);
            EXPECT_EQ(Clicks(), test.heard) << otherFinger;
            // The tree goes and a second passes, so that the first tap of the next round isn't
            // taken for a quick successor of this one.
            root.Destroy();
            Frame();
            platform.clock.Advance(TimeSpan::FromSeconds(1));
        }
    }
}

// A window of 800 units onto three buttons of 600 each: 1800 units of content, of which 1000 can
// be scrolled. Position 1 is the upper end and 0 the lower one.
struct ScrollTest : ControlTest {
    ScrollTest() {
        list = &Show(R"({ "at": "center 0 0 600 800", "ScrollView": { "Content": "Content" },
            "Content": { "at": "fill-top 0 0", "FitHeight": true, "VerticalGroup": { "Stretch": true },
                "A": { "at": "size 0 600", "Button": {} }, "B": { "at": "size 0 600", "Button": {} },
                "C": { "at": "size 0 600", "Button": {} } } })");
        view = list->Get<ScrollView>();
        for (const auto& entry : list->Find("Content")->Children()) Listen(*entry);
    }
    Object* list;
    ScrollView* view;
};

TEST_F(ScrollTest, DraggingMovesTheListAndClicksNothing) {
    EXPECT_EQ(view->VerticalPosition(), 1);
    Drag(Middle(*list), Middle(*list) + vec2(0, 100), 10);
    EXPECT_EQ(Clicks(), "");
    const float released = view->VerticalPosition();
    // 100 pixels are 200 units, a fifth of the 1000 that can be scrolled, so the position falls
    // from 1 to about 0.8.
    EXPECT_NEAR(released, 0.8f, 0.03f);
    Frame();
    EXPECT_LT(view->VerticalPosition(), released) << "the list scrolls on after the release";
    Tap(Middle(*list));
    EXPECT_EQ(Clicks(), "") << "a touch on a moving list only stops it";
    const float stopped = view->VerticalPosition();
    Frame();
    EXPECT_EQ(view->VerticalPosition(), stopped);
    Tap(Middle(*list));
    // Near position 0.8, the middle of the window lies about 600 units down the content, where A
    // meets B. So the number of clicks is checked, not the name.
    EXPECT_EQ(Clicks().size(), 1u);

    // Pulls the list 800 units down, far more than it had been scrolled, so it is dragged beyond
    // its upper end. The frames that follow give it time to come back.
    Drag(Middle(*list), Middle(*list) - vec2(0, 400), 10);
    for (int i = 0; i < 120; ++i) Frame();
    EXPECT_EQ(view->VerticalPosition(), 1);
    EXPECT_NEAR(Units(*list->Find("Content"))[3], Units(*list)[3], 0.5f) << "the list returns to its end";
}

TEST_F(ScrollTest, AListThatHasOpenedFollowsAFingerFromAnywhere) {
    const vec2 place = Middle(*list);
    list->SetActive(false);
    // The list is hidden, so this tap meets nothing. The next one falls on a button that wasn't
    // there before.
    Tap(place);
    list->SetActive(true);
    Tap(place);
    EXPECT_EQ(Clicks(), "") << "a quick second tap doesn't click what has just appeared";
    Drag(place, place + vec2(0, 100));
    EXPECT_LT(view->VerticalPosition(), 1);
    // Ends the movement left over from the drag; otherwise the tap might only stop the list
    // instead of clicking.
    view->Stop();
    Tap(place);
    EXPECT_EQ(Clicks().size(), 1u) << "after a drag, a tap on the list counts at once";
}

/// One finger drags the list, and lets it go before the other has clicked.
TEST_F(ScrollTest, EachOfTwoFingersOnAButtonCounts) {
    Input& input = Input::Current();
    const vec2 place = Middle(*list->Find("Content/A"));
    for (const int finger : {1, 2}) input.PressFinger(finger, place);
    Frame();
    // The list is at its upper end, and 30 pixels can pull it down by 60 units at most. A reaches
    // 300 units to each side of its middle, so the second finger stays on it.
    input.MoveFinger(1, place - vec2(0, 30));
    Frame();
    EXPECT_TRUE(list->Find("Content/A")->Get<Button>()->IsPressed());
    input.ReleaseFinger(1, place - vec2(0, 30));
    Frame();
    input.ReleaseFinger(2, place);
    Frame();
    // One click, not two: the finger that dragged gives none, and its release doesn't take away
    // the press of the other.
    EXPECT_EQ(Clicks(), "A");
}

TEST_F(ScrollTest, AShortFlickIsNotThrownBackByTheOneBefore) {
    Input& input = Input::Current();
    const vec2 place = Middle(*list);
    input.PressFinger(1, place);
    Frame();
    // The whole way of 200 pixels arrives with the release, which makes for a fast flick upwards.
    input.ReleaseFinger(1, place + vec2(0, 200));  // its only movement
    Frame();
    view->SetVerticalPosition(0.5f);
    Drag(place, place - vec2(0, 12));
    const float released = view->VerticalPosition();
    Frame();
    // A drag downwards raises the position. Speed left over from the earlier flick upwards would
    // lower it again after the release.
    EXPECT_GE(view->VerticalPosition(), released);
}

TEST_F(ScrollTest, AListThatIsSqueezedToNothingUnderAFingerComesBack) {
    Input& input = Input::Current();
    input.PressFinger(1, Middle(*list));
    Frame();
    // At scale 0 the list has no extent, and turning the finger's way into units of the list would
    // divide by zero. The last step returns to scale 1 to see whether a bad value has stayed
    // behind.
    for (const float scale : {1, 0, 1}) {
        list->SetLocalScale(vec3(scale));
        input.MoveFinger(1, input.Touches()[0].position + vec2(0, 30));
        Frame();
    }
    input.ReleaseFinger(1, {});
    Frame();
    // One check for both values: if either is infinite or not a number, so is the sum.
    EXPECT_TRUE(std::isfinite(view->VerticalPosition() + view->Content()->AnchoredPosition().y));
}

TEST_F(ScrollTest, WhatIsOutsideTheWindowCannotBeTouched) {
    view->SetVerticalPosition(0);
    EXPECT_EQ(Units(*list->Find("Content"))[1], Units(*list)[1]);
    // At the lower end the window shows the content from 1000 to 1800 units. The middle of C, at
    // 1500, is visible; that of B, at 900, lies 100 units above the window's edge, so a tap there
    // must click nothing.
    Tap(Middle(*list->Find("Content/C")));
    EXPECT_EQ(Clicks(), "C");
    Tap(Middle(*list->Find("Content/B")));
    EXPECT_EQ(Clicks(), "");
}

TEST_F(ScrollTest, TheWheelMovesItUnlessItIsSwitchedOff) {
    Input& input = Input::Current();
    input.SetWindowSize({540, 960});
    SDL_Event motion{};
    motion.type = SDL_MOUSEMOTION;
    motion.motion.x = 270;
    motion.motion.y = 480;
    // The wheel is turned without a position, so the mouse is first brought over the list.
    input.Take(motion);
    Tap(Middle(*list));
    input.TurnWheel({0, -2});
    Frame();
    const float below = view->VerticalPosition();
    EXPECT_LT(below, 1);
    Tap(Middle(*list));
    // At first the window's middle is 400 units down the content, on A. The wheel has to move the
    // list by more than 200 units to bring B under it, as B begins at 600.
    EXPECT_EQ(Clicks(), "AB") << "after a turn of the wheel, a tap on the list counts at once";
    view->SetEnabled(false);
    input.TurnWheel({0, -1});
    Frame();
    Drag(Middle(*list), Middle(*list) + vec2(0, 100));
    // Neither the wheel nor the drag may have moved the list since it was switched off.
    EXPECT_EQ(view->VerticalPosition(), below);
    view->SetVerticalPosition(0.5f);
    EXPECT_NEAR(view->VerticalPosition(), 0.5f, 1e-4f) << "code can still scroll a list that is switched off";
}

TEST_F(ControlTest, TogglesAndSlidersTellOnlyWhatChanged) {
    Object& root = Show(R"({ "T": { "at": "top 0 0 100 100", "Toggle": { "Mark": "M" }, "M": {} },
        "S": { "at": "center 0 0 400 60", "Slider": { "Highest": 10, "Bar": "Bar", "Knob": "Knob" },
               "Bar": { "Image": {} }, "Knob": { "at": "left 0 0 20 20 pivot 0.5 0.5", "Image": {} } } })");
    Toggle& toggle = *root.Find("T")->Get<Toggle>();
    std::string told;
    toggle.Changed += Callback<bool>::Do([&](bool on) { told += on ? "on " : "off "; });
    toggle.SetOn(false);
    Tap(Middle(toggle.Owner()));
    toggle.SetOn(true);
    // Of the three changes, only the tap is told: the toggle was off before the first call and
    // already on before the last.
    EXPECT_EQ(told, "on ");
    EXPECT_TRUE(root.Find("T/M")->IsActive());

    Slider& slider = *root.Find("S")->Get<Slider>();
    told.clear();
    slider.Changed += Callback<float>::Do([&](float value) { told += std::to_string(int(value)) + " "; });
    Tap(Middle(slider.Owner()));
    EXPECT_EQ(slider.Value(), 5);
    // The slider's middle is at 540 units. The knob is 20 wide and hangs by its centre, so its
    // left edge is at 530, while the bar's right edge is at 540 itself.
    EXPECT_EQ(Units(*root.Find("S/Knob"))[0], 530);
    EXPECT_EQ(Units(*root.Find("S/Bar"))[2], 540);
    // Ends at the edge of the screen, far beyond the slider's right end at 370 pixels, and well
    // below it. The value stays within the range, at 10.
    Drag(Middle(slider.Owner()), {540, 100}, 0);
    EXPECT_EQ(slider.Value(), 10);
    slider.SetValue(20);
    // The value 20 is cut to 10, which the slider already has, so it isn't told again.
    EXPECT_EQ(told, "5 10 ");
}

TEST_F(ControlTest, TheKeyboardWritesUntilItIsDoneOrCancelled) {
    Object& root = Show(R"({ "at": "center 0 0 400 80",
        "TextField": { "Label": "Label", "Hint": "Hint", "MaxLetters": 4 }, "Label": { "Text": {} },
        "Hint": { "Text": { "Text": "Your name" } } })");
    TextField& field = *root.Get<TextField>();
    std::string told;
    field.Done += Callback<const std::string&>::Do([&](const std::string& text) { told += text + "."; });
    field.Cancelled += Callback<>::Do([&] { told += "cancelled."; });
    field.Entered += Callback<>::Do([&] { told += "entered."; });
    Input& input = Input::Current();
    EXPECT_TRUE(root.Find("Hint")->IsActive());

    Tap(Middle(root));
    // The keyboard is there only once the tap has opened the field. Text that is still being
    // composed must already show in the label.
    input.Keyboard()->Compose("Kä");
    Frame();
    EXPECT_TRUE(root.Find("Label")->Get<Text>()->GetText().starts_with("Kä"));
    // Takes the place of the composed text and is cut to four letters. Letters are counted, not
    // bytes: "Käth" has five bytes in UTF-8. The label is compared only at its start, so it is the
    // text told at the end that proves the cut.
    input.Type("Käthe");
    Frame();
    EXPECT_TRUE(root.Find("Label")->Get<Text>()->GetText().starts_with("Käth"));
    EXPECT_FALSE(root.Find("Hint")->IsActive());
    input.PressEnter();
    Frame();
    field.SetText("J");
    Tap(Middle(root));
    input.Type("o");
    // Going back reports a cancellation instead of a finished text, yet what was typed stays in
    // the field.
    input.PressBack();
    Frame();
    EXPECT_EQ(field.GetText(), "Jo");
    field.SetText("Io");
    Tap(Middle(root));
    Tap({10, 10});
    // Enter tells the text first and then that it was entered. A tap beside the field also
    // finishes it, but without "entered", and the calls of SetText tell nothing.
    EXPECT_EQ(told, "Käth.entered.cancelled.Io.");
    EXPECT_FALSE(field.IsOpen());
}

}  // namespace
}  // namespace engine
