/*
 * Feeds made-up SDL events and direct calls into an Input and checks what a game sees from frame
 * to frame. What arrives between two calls of BeginFrame() is gathered, and the fingers and the
 * back key show it only after the next call. Typed text takes another way: it reaches the open
 * TextEntry at once, without a new frame. Opening a keyboard also changes what the back key does,
 * so the order of calls matters in those tests.
 */
#include "engine/input/Input.h"

#include <SDL_events.h>
#include <SDL_stdinc.h>
#include <gtest/gtest.h>

using namespace engine;
using Phase = Touch::Phase;

namespace {

// An SDL_Event is a union, and motion and button events keep their fields at different places. So
// the type decides which of them is filled in.
SDL_Event Mouse(uint32_t type, int x, int y, uint32_t which = 0) {
    SDL_Event event{};
    event.type = type;
    if (type == SDL_MOUSEMOTION) {
        event.motion.which = which;
        event.motion.state = SDL_BUTTON_LMASK;
        event.motion.x = x;
        event.motion.y = y;
    } else {
        event.button.which = which;
        event.button.button = SDL_BUTTON_LEFT;
        event.button.x = x;
        event.button.y = y;
    }
    return event;
}

SDL_Event Key(uint32_t type, SDL_Keycode key) {
    SDL_Event event{};
    event.type = type;
    event.key.keysym.sym = key;
    return event;
}

/// What an input method sends while it makes a letter of several keys, and when the letter is done.
SDL_Event Writing(uint32_t type, const char* text) {
    SDL_Event event{};
    event.type = type;
    // An extended editing event carries a pointer, and whoever takes the event has to free the
    // text with SDL_free(); hence the copy made by SDL. The other two kinds hold the text in an
    // array of their own, and what doesn't fit is cut off.
    if (type == SDL_TEXTEDITING_EXT)
        event.editExt.text = SDL_strdup(text);
    else
        SDL_strlcpy(type == SDL_TEXTEDITING ? event.edit.text : event.text.text, text,
                    sizeof event.text.text);
    return event;
}

/// The phases that a finger shows in the next frames, as letters; "-" when it isn't there.
std::string Phases(Input& input, int frames, int64_t finger = Input::kMouse) {
    std::string shown;
    for (int i = 0; i < frames; ++i) {
        input.BeginFrame();
        const Touch* touch = input.FindTouch(finger);
        // The value of the phase picks the letter, so the letters must stand in the order of the
        // enum.
        shown += touch ? "BMSEC"[static_cast<int>(touch->phase)] : '-';
    }
    return shown;
}

}  // namespace

TEST(Input, NoPhaseOfAFingerIsLostHoweverFastItIs) {
    Input input;
    // Press and release arrive before the first frame, yet they are shown in two frames, one after
    // the other. Two taps need four frames.
    input.Tap({5, 5});
    EXPECT_EQ(Phases(input, 3), "BE-");

    input.Tap({5, 5});
    input.Tap({5, 5});
    EXPECT_EQ(Phases(input, 5), "BEBE-");

    // The two moves are merged: the first frame shows the press, the second one move that is
    // already at 20, the third a finger at rest.
    input.PressFinger(7, {0, 0});
    input.MoveFinger(7, {10, 0});
    input.MoveFinger(7, {20, 0});
    EXPECT_EQ(Phases(input, 3, 7), "BMS");
    EXPECT_EQ(input.FindTouch(7)->position.x, 20);
    // When a finger moves and is let go before the same frame, the end wins, and it carries the
    // last position.
    input.MoveFinger(7, {30, 0});
    input.ReleaseFinger(7, {31, 0});
    input.BeginFrame();
    EXPECT_EQ(input.FindTouch(7)->phase, Phase::Ended);
    EXPECT_EQ(input.FindTouch(7)->position.x, 31);

    input.ReleaseFinger(9, {1, 1});
    input.MoveFinger(9, {1, 1});
    EXPECT_EQ(Phases(input, 2, 9), "--") << "a finger that never came down";
}

TEST(Input, MouseAndFingersShareWindowPixelsFromTheLowerLeft) {
    Input input;
    // The window has 1080 x 1920 pixels but 540 x 960 points, so mouse positions are doubled, and
    // y is turned round: (100, 60) becomes (200, 1920 - 120). Fingers come as fractions of the
    // window: (0.5, 0.25) becomes (540, 1920 - 480).
    input.SetWindowSize({1080, 1920}, {540, 960});
    input.Take(Mouse(SDL_MOUSEBUTTONDOWN, 100, 60));
    input.Take(Mouse(SDL_MOUSEBUTTONDOWN, 1, 1, SDL_TOUCH_MOUSEID));
    SDL_Event finger{};
    finger.type = SDL_FINGERDOWN;
    finger.tfinger.fingerId = 3;
    finger.tfinger.x = 0.5f;
    finger.tfinger.y = 0.25f;
    input.Take(finger);
    input.BeginFrame();
    ASSERT_EQ(input.Touches().size(), 2u) << "a finger reported a second time as a mouse doesn't count";
    EXPECT_EQ(input.Touches()[0].position, glm::vec2(200, 1800));
    EXPECT_EQ(input.Touches()[1].position, glm::vec2(540, 1440));
}

TEST(Input, FingersAreCancelledWhenTheWindowGoesAway) {
    Input input;
    std::vector<bool> told;
    input.MinimisedChanged += Callback<bool>::Do([&](bool now) { told.push_back(now); });
    input.PressFinger(1, {5, 5});
    input.BeginFrame();
    // This press comes after the last BeginFrame(), so no frame has shown it yet when the window
    // goes away. Its cancelling is therefore seen one frame later than that of finger 1.
    input.PressFinger(2, {5, 5});
    SDL_Event event{};
    event.type = SDL_WINDOWEVENT;
    for (const auto kind :
         {SDL_WINDOWEVENT_MINIMIZED, SDL_WINDOWEVENT_MINIMIZED, SDL_WINDOWEVENT_MAXIMIZED}) {
        event.window.event = kind;
        input.Take(event);
    }
    EXPECT_EQ(told, std::vector<bool>{true}) << "a maximised window that was minimised stays so";
    // Restoring and showing both end the minimised state, so three changes follow: false, true,
    // false.
    for (const auto kind : {SDL_WINDOWEVENT_RESTORED, SDL_WINDOWEVENT_MINIMIZED, SDL_WINDOWEVENT_SHOWN}) {
        event.window.event = kind;
        input.Take(event);
    }
    input.BeginFrame();
    EXPECT_EQ(input.FindTouch(1)->phase, Phase::Cancelled);
    EXPECT_EQ(Phases(input, 2, 2), "C-");
    EXPECT_EQ(told, (std::vector<bool>{true, false, true, false}));
}

TEST(Input, BackCountsWhenLetGoAndClosesTheKeyboardFirst) {
    Input input;
    input.Take(Key(SDL_KEYDOWN, SDLK_ESCAPE));
    input.BeginFrame();
    EXPECT_FALSE(input.BackReleased());
    input.Take(Key(SDL_KEYUP, SDLK_ESCAPE));
    input.BeginFrame();
    EXPECT_TRUE(input.BackReleased());
    input.BeginFrame();
    EXPECT_FALSE(input.BackReleased());

    const auto entry = input.OpenKeyboard("Ann");
    // An open keyboard uses up the back key: the entry is cancelled, and the game isn't told.
    input.PressBack();
    input.BeginFrame();
    EXPECT_TRUE(entry->IsCancelled());
    EXPECT_FALSE(input.BackReleased());

    const auto another = input.OpenKeyboard("Ben");
    SDL_Event held = Key(SDL_KEYDOWN, SDLK_ESCAPE);
    // The first event closes the keyboard. The repeats and the release still belong to the same
    // press, so they mustn't count as a second one that goes back in the game.
    for (const uint8_t repeat : {0, 1, 1}) {
        held.key.repeat = repeat;
        input.Take(held);
    }
    input.Take(Key(SDL_KEYUP, SDLK_ESCAPE));
    input.BeginFrame();
    EXPECT_TRUE(another->IsCancelled());
    EXPECT_FALSE(input.BackReleased()) << "holding the back key only closes the keyboard";
    input.PressBack();
    input.BeginFrame();
    EXPECT_TRUE(input.BackReleased());
}

TEST(Input, TypedTextIsErasedByCharactersAndKeptWhenDone) {
    Input input;
    // No keyboard is open yet, so this text must not turn up in the entry that is opened next.
    input.Type("nobody listens");
    const auto first = input.OpenKeyboard("Zoé");
    // The last letter has two bytes in UTF-8, and both must go, or half a character would stay
    // behind.
    input.Take(Key(SDL_KEYDOWN, SDLK_BACKSPACE));
    EXPECT_EQ(first->Text(), "Zo");
    // Line breaks and tabs are left out of the text, while the space is kept.
    input.Type("ë\n 별\t!");
    EXPECT_EQ(first->Text(), "Zoë 별!");
    input.PressEnter();
    input.Type("late");
    EXPECT_TRUE(first->IsDone());
    EXPECT_EQ(first->Text(), "Zoë 별!");

    // Only one entry is open at a time: opening the third cancels the second.
    const auto second = input.OpenKeyboard("");
    const auto third = input.OpenKeyboard("");
    EXPECT_TRUE(second->IsCancelled());
    // The limit counts bytes. "abc" has three, and the last letter needs two more, which makes
    // five, so it is left out whole.
    TextEntry small("ab", 4);
    small.Type("cé");
    EXPECT_EQ(small.Text(), "abc") << "no half characters at the limit";
}

TEST(Input, WhatIsBeingComposedIsSeenAndTakenAlongAtTheEnd) {
    Input input;
    input.Take(Writing(SDL_TEXTEDITING, "nobody listens"));
    const auto entry = input.OpenKeyboard("");
    for (const char* syllable : {"ㄱ", "기", "김"}) {
        // Each event replaces what was being composed before. The text itself stays empty until
        // the input method sends the finished syllable.
        input.Take(Writing(SDL_TEXTEDITING, syllable));
        EXPECT_EQ(entry->Composed(), syllable);
        EXPECT_EQ(entry->Text(), "");
    }
    input.Take(Writing(SDL_TEXTINPUT, "김"));
    EXPECT_EQ(entry->Text(), "김");
    EXPECT_EQ(entry->Composed(), "");
    input.Take(Writing(SDL_TEXTEDITING, "철"));
    input.Take(Writing(SDL_TEXTINPUT, "철"));
    input.Take(Writing(SDL_TEXTEDITING_EXT, "수"));
    // Finishing takes over the syllable that is still being composed. The input event that follows
    // brings the same syllable again and must find the entry closed, or it would stand there
    // twice.
    entry->Finish();
    input.Take(Writing(SDL_TEXTINPUT, "수"));  // the input method ends, too, and sends what it still had
    EXPECT_EQ(entry->Text(), "김철수");

    const auto cancelled = input.OpenKeyboard("");
    input.Take(Writing(SDL_TEXTEDITING, "김"));
    // An empty editing event clears what was composed, so Finish() has nothing left to take along.
    input.Take(Writing(SDL_TEXTEDITING, ""));  // erased by the input method
    cancelled->Finish();
    EXPECT_EQ(cancelled->Text(), "");
}
