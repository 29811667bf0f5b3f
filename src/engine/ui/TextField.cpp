/*
 * Lets the player edit a line through a TextEntry, which the field holds only while it is open. A
 * click opens it; OnUpdate then keeps the entry within the limit, waits until it closes, stores
 * its text and fires the events. Show displays the entry's text or else the stored one, and has to
 * run after each change of either.
 */
#include "engine/ui/TextField.h"

#include <cmath>

#include "engine/Utf8.h"
#include "engine/World.h"
#include "engine/input/Input.h"

namespace engine {

REGISTER_COMPONENT(TextField);

namespace {

/// Cuts a text after that many letters; 0 is no limit.
std::string Shortened(const std::string& text, int letters) {
    if (letters <= 0) return text;
    // Counts first bytes only, so that no letter is split: "aéb" with a limit of 2 is cut before
    // byte 3, where the third letter begins.
    for (size_t i = 0; i < text.size(); ++i)
        if (!IsContinuationByte(text[i]) && letters-- == 0) return text.substr(0, i);
    return text;
}

std::string Dots(const std::string& text) {
    std::string dots;
    for (const char byte : text)
        if (!IsContinuationByte(byte)) dots += "•";
    return dots;
}

}  // namespace

void TextField::OnCreate() {
    Button::OnCreate();
    Clicked.Add<&TextField::Open>(this);
    Show();
}

void TextField::SetText(std::string_view to) {
    text = to;
    Show();
}

void TextField::Open() {
    if (IsOpen()) return;
    entry = Input::Current().OpenKeyboard(text);
    openFor = 0;
    Show();
}

void TextField::Show() {
    std::string now = entry ? Shortened(entry->Text() + entry->Composed(), maxLetters) : text;
    if (isSecret) now = Dots(now);
    // Seen in the first half of each second, so it appears at once on opening.
    const bool hasCaret = entry && std::fmod(openFor, 1.0f) < 0.5f;
    if (label) label->SetText(hasCaret ? now + "|" : now);
    if (hint) hint->SetActive(now.empty() && !entry);
}

bool TextField::IsTouchedElsewhere() const {
    for (const Touch& touch : Input::Current().Touches())
        if (touch.phase == Touch::Phase::Began && !Place().Contains(touch.position)) return true;
    return false;
}

void TextField::OnUpdate() {
    Button::OnUpdate();
    if (!entry) return;
    openFor += World::Current().FrameTime();
    while (entry->IsOpen() && Shortened(entry->Text(), maxLetters) != entry->Text()) entry->EraseLast();
    // Kept for the end of this method, where a touch elsewhere must not fire Entered.
    const bool isLeft = entry->IsOpen() && IsTouchedElsewhere();
    if (isLeft) entry->Finish();
    if (entry->IsOpen()) return Show();

    // Closed before the events, so that a listener can call Open again.
    const std::shared_ptr<TextEntry> ended = std::exchange(entry, nullptr);
    text = Shortened(ended->Text(), maxLetters);
    Show();
    if (ended->IsCancelled()) return Cancelled();
    // A copy, so that a listener's SetText doesn't change the argument under it.
    Done(std::string(text));
    if (!isLeft) Entered();
}

void TextField::OnDeactivate() {
    Button::OnDeactivate();
    // What was typed is dropped without an event, and the stored text stays.
    entry = nullptr;
    Show();
}

}  // namespace engine
