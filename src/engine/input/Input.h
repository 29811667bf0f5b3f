#pragma once

// What the player does with the device: fingers on the screen, the back key, typed text, and the window being
// minimised or closed. Whatever arrives between two frames becomes the next frame's state. The left mouse
// button is a finger, Escape is the back key. A script can do everything a player can.

#include <cstdint>
#include <glm/vec2.hpp>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Callback.h"
#include "engine/input/TextEntry.h"

union SDL_Event;

namespace engine {

struct Touch {
    enum class Phase { Began, Moved, Stationary, Ended, Cancelled };

    int64_t finger = 0;
    glm::vec2 position{};  // in window pixels, from the lower left corner
    Phase phase = Phase::Began;

    /// Whether the finger has left the screen; the touch is gone in the next frame.
    bool IsOver() const { return phase == Phase::Ended || phase == Phase::Cancelled; }
};

class Input {
public:
    static constexpr int64_t kMouse = -1;  // the finger that stands for the left mouse button

    /// The input that the frame loop updates.
    static Input& Current();

    /// The window's size in pixels, and in the units of mouse events where those differ.
    void SetWindowSize(glm::ivec2 pixels, glm::ivec2 units);
    void SetWindowSize(glm::ivec2 pixels) { SetWindowSize(pixels, pixels); }

    /// Takes one event of the system. Can be called at any time between two frames.
    void Take(const SDL_Event& event);
    /// Makes all that arrived since the last frame this frame's state.
    void BeginFrame();

    // This frame's state. Touches are in the order in which the fingers came down.
    const std::vector<Touch>& Touches() const { return touches; }
    const Touch* FindTouch(int64_t finger) const;
    bool BackReleased() const { return backReleased; }
    /// Notches the wheel turned, and where the mouse is.
    glm::vec2 Wheel() const { return wheel; }
    glm::vec2 MousePosition() const { return mouse; }

    /// Opens the keyboard for a text, and cancels an open entry. Releasing the result closes the keyboard.
    std::shared_ptr<TextEntry> OpenKeyboard(std::string text);
    /// The text being typed now, or none.
    std::shared_ptr<TextEntry> Keyboard() const;

    // Raised as soon as the system's event arrives, not in the next frame.
    Event<bool> MinimisedChanged;
    Event<> CloseRequested;

    // What a player does, done by a script. Positions are window pixels from the lower left corner.
    void PressFinger(int64_t finger, glm::vec2 position) { Add({TouchEvent::Down, finger, position}); }
    void MoveFinger(int64_t finger, glm::vec2 position) { Add({TouchEvent::Move, finger, position}); }
    void ReleaseFinger(int64_t finger, glm::vec2 position) { Add({TouchEvent::Up, finger, position}); }
    void Tap(glm::vec2 position);
    void TurnWheel(glm::vec2 notches) { nextWheel += notches; }
    /// Presses and lets go of the back key. It closes the keyboard first, if that is open.
    void PressBack();
    void Type(std::string_view text);
    /// The keyboard's "done" key.
    void PressEnter();
    void SetMinimised(bool now);

private:
    struct TouchEvent {
        enum Kind { Down, Move, Up, Cancel } kind;
        int64_t finger;
        glm::vec2 position{};
    };

    void Add(TouchEvent event) { pendingEvents.push_back(event); }
    bool Apply(const TouchEvent& event);
    void CancelFingers();
    void TakeKey(int key, bool down, bool control);
    glm::vec2 FromWindow(int x, int y) const;

    std::vector<Touch> touches;
    std::vector<TouchEvent> pendingEvents;  // not yet part of a frame
    glm::ivec2 pixels{1080, 1920};
    glm::vec2 pixelsPerUnit{1, 1};
    glm::vec2 mouse{}, wheel{}, nextWheel{};
    bool backHeld = false, nextBackReleased = false, backReleased = false;
    bool minimised = false;
    std::weak_ptr<TextEntry> keyboard;
    bool isWriting = false;  // in this frame
};

}  // namespace engine
