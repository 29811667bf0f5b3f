#pragma once

// A line of text that the player can edit. A click opens the keyboard: on a phone the one on the screen, on a
// desktop the real one. Enter, Tab or a touch elsewhere finishes the text; Escape cancels, but leaves what
// was typed.

#include "engine/input/TextEntry.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"

namespace engine {

class TextField : public Button {
public:
    void Fields(FieldList& f) {
        Button::Fields(f);
        f.Required("Label", label);
        f("Hint", hint);
        f("MaxLetters", maxLetters);
        f("IsSecret", isSecret);
    }
    Event<const std::string&> Done;
    Event<> Entered;  // after `Done`, by Enter or Tab only: the text is to be used at once
    Event<> Cancelled;

    const std::string& GetText() const { return text; }
    void SetText(std::string_view to);
    bool IsOpen() const { return entry != nullptr; }
    void Open();

    void OnCreate() override;
    void OnUpdate() override;
    void OnDeactivate() override;

private:
    void Show();
    bool IsTouchedElsewhere() const;

    std::string text;
    Ref<Text> label;
    Ref<Object> hint;  // seen while there is no text
    int maxLetters = 0;
    bool isSecret = false;  // shows dots
    std::shared_ptr<TextEntry> entry;
    float openFor = 0;
};

}  // namespace engine
