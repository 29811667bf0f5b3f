#include "engine/input/Input.h"

#include <SDL_clipboard.h>
#include <SDL_events.h>
#include <SDL_keyboard.h>

#include <algorithm>
#include <set>
#include <utility>

namespace engine {

namespace {
bool IsBack(int key) { return key == SDLK_ESCAPE || key == SDLK_AC_BACK; }
}  // namespace

Input& Input::Current() {
    static Input input;
    return input;
}

void Input::SetWindowSize(glm::ivec2 newPixels, glm::ivec2 units) {
    pixels = newPixels;
    pixelsPerUnit = glm::vec2(pixels) / glm::vec2(std::max(units.x, 1), std::max(units.y, 1));
}

glm::vec2 Input::FromWindow(int x, int y) const {
    return {x * pixelsPerUnit.x, pixels.y - y * pixelsPerUnit.y};
}

void Input::Take(const SDL_Event& event) {
    switch (event.type) {
        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP: {
            const auto& finger = event.tfinger;
            const auto kind = finger.type == SDL_FINGERDOWN ? TouchEvent::Down
                              : finger.type == SDL_FINGERUP ? TouchEvent::Up
                                                            : TouchEvent::Move;
            Add({kind, finger.fingerId, {finger.x * pixels.x, (1 - finger.y) * pixels.y}});
            return;
        }
        // SDL also reports each finger as a mouse. Those events are ignored.
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            if (event.button.which == SDL_TOUCH_MOUSEID || event.button.button != SDL_BUTTON_LEFT) return;
            mouse = FromWindow(event.button.x, event.button.y);
            Add({event.type == SDL_MOUSEBUTTONDOWN ? TouchEvent::Down : TouchEvent::Up, kMouse, mouse});
            return;
        case SDL_MOUSEMOTION:
            if (event.motion.which == SDL_TOUCH_MOUSEID) return;
            mouse = FromWindow(event.motion.x, event.motion.y);
            if (event.motion.state & SDL_BUTTON_LMASK) Add({TouchEvent::Move, kMouse, mouse});
            return;
        case SDL_MOUSEWHEEL:
            TurnWheel({event.wheel.preciseX, event.wheel.preciseY});
            return;
        case SDL_KEYDOWN:
        case SDL_KEYUP: {
            const SDL_Keysym& pressed = event.key.keysym;
            // Ignores repeats of the back key: held down to cancel a text, it would close the screen, too.
            if (event.key.repeat && IsBack(pressed.sym)) return;
            // On a Russian or Greek keyboard the V key has another code, but still pastes.
            const bool isV = pressed.scancode == SDL_SCANCODE_V && pressed.sym > 127;
            TakeKey(isV ? SDLK_v : pressed.sym, event.type == SDL_KEYDOWN, pressed.mod & KMOD_CTRL);
            return;
        }
        case SDL_TEXTINPUT:
            Type(event.text.text);
            return;
        case SDL_TEXTEDITING:
            if (const auto entry = Keyboard()) entry->Compose(event.edit.text);
            return;
        case SDL_TEXTEDITING_EXT:
            if (const auto entry = Keyboard()) entry->Compose(event.editExt.text);
            SDL_free(event.editExt.text);
            return;
        case SDL_APP_WILLENTERBACKGROUND:
            SetMinimised(true);
            return;
        case SDL_APP_DIDENTERFOREGROUND:
            SetMinimised(false);
            return;
        case SDL_QUIT:
            CloseRequested();
            return;
        case SDL_WINDOWEVENT:
            break;
        default:
            return;
    }
    switch (event.window.event) {
        case SDL_WINDOWEVENT_MINIMIZED:
            SetMinimised(true);
            return;
        // Some desktops also call a window maximised while it is minimised: that doesn't bring it back.
        case SDL_WINDOWEVENT_RESTORED:
        case SDL_WINDOWEVENT_SHOWN:
            SetMinimised(false);
            return;
        case SDL_WINDOWEVENT_FOCUS_LOST:
            CancelFingers();
            return;
        default:
            return;
    }
}

void Input::TakeKey(int key, bool down, bool control) {
    const auto entry = Keyboard();
    const bool isBack = IsBack(key);
    if (isBack && !down) {
        nextBackReleased |= std::exchange(backHeld, false);
    } else if (isBack && entry) {
        entry->Cancel();  // the key was meant for the keyboard: letting go of it is no "back"
    } else if (isBack) {
        backHeld = true;
    } else if (!entry || !down) {
        return;
    } else if (key == SDLK_RETURN || key == SDLK_KP_ENTER || key == SDLK_TAB) {
        entry->Finish();
    } else if (key == SDLK_BACKSPACE) {
        entry->EraseLast();
    } else if (key == SDLK_v && control) {
        char* copied = SDL_GetClipboardText();
        entry->Type(copied);
        SDL_free(copied);
    }
}

void Input::BeginFrame() {
    // An input method would carry an unfinished syllable over to the next text. Restarting it makes it send
    // the syllable now, while no text is open to receive it.
    const bool wasWriting = std::exchange(isWriting, Keyboard() != nullptr);
    if (wasWriting && !isWriting) {
        SDL_StopTextInput();
        SDL_StartTextInput();
    }

    wheel = std::exchange(nextWheel, {});
    backReleased = std::exchange(nextBackReleased, false);
    std::erase_if(touches, [](const Touch& touch) { return touch.IsOver(); });
    for (Touch& touch : touches) touch.phase = Touch::Phase::Stationary;

    // A finger has one phase per frame. An event that doesn't fit in waits, as do the finger's later ones.
    const auto first = pendingEvents.begin();
    auto waiting = first;
    for (const TouchEvent& event : pendingEvents) {
        const bool waits = std::any_of(first, waiting,
                                       [&](const TouchEvent& other) { return other.finger == event.finger; });
        if (waits || !Apply(event)) *waiting++ = event;
    }
    pendingEvents.erase(waiting, pendingEvents.end());
}

bool Input::Apply(const TouchEvent& event) {
    const auto touch = std::find_if(touches.begin(), touches.end(),
                                    [&](const Touch& other) { return other.finger == event.finger; });
    if (touch == touches.end()) {
        // A finger that never came down can't move or leave.
        if (event.kind == TouchEvent::Down)
            touches.push_back({event.finger, event.position, Touch::Phase::Began});
        return true;
    }
    if (touch->phase == Touch::Phase::Began || touch->IsOver()) return false;
    switch (event.kind) {
        case TouchEvent::Down:
            return true;  // it is down already
        case TouchEvent::Move:
            if (touch->position != event.position) touch->phase = Touch::Phase::Moved;
            break;
        case TouchEvent::Up:
            touch->phase = Touch::Phase::Ended;
            break;
        case TouchEvent::Cancel:
            touch->phase = Touch::Phase::Cancelled;
            return true;
    }
    touch->position = event.position;
    return true;
}

const Touch* Input::FindTouch(int64_t finger) const {
    for (const Touch& touch : touches)
        if (touch.finger == finger) return &touch;
    return nullptr;
}

std::shared_ptr<TextEntry> Input::OpenKeyboard(std::string text) {
    if (const auto before = Keyboard()) before->Cancel();
    const auto entry = std::make_shared<TextEntry>(std::move(text));
    keyboard = entry;
    return entry;
}

std::shared_ptr<TextEntry> Input::Keyboard() const {
    auto entry = keyboard.lock();
    return entry && entry->IsOpen() ? entry : nullptr;
}

void Input::Tap(glm::vec2 position) {
    PressFinger(kMouse, position);
    ReleaseFinger(kMouse, position);
}

void Input::PressBack() {
    TakeKey(SDLK_AC_BACK, true, false);
    TakeKey(SDLK_AC_BACK, false, false);
}

void Input::PressEnter() { TakeKey(SDLK_RETURN, true, false); }

void Input::Type(std::string_view text) {
    if (const auto entry = Keyboard()) entry->Type(text);
}

void Input::SetMinimised(bool now) {
    if (minimised == now) return;
    minimised = now;
    if (now) CancelFingers();
    MinimisedChanged(now);
}

void Input::CancelFingers() {
    // Also fingers whose Down is still waiting: the system won't report when they are lifted.
    std::set<int64_t> fingers;
    for (const Touch& touch : touches)
        if (!touch.IsOver()) fingers.insert(touch.finger);
    for (const TouchEvent& event : pendingEvents) fingers.insert(event.finger);
    for (const int64_t finger : fingers) Add({TouchEvent::Cancel, finger});
    backHeld = false;
}

}  // namespace engine
