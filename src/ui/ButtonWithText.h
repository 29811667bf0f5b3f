/*
 * Extends the engine's button with a text object that code can change through SetText.
 */
#pragma once

// A button whose text changes.

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"

namespace velmora {

class ButtonWithText : public engine::Button {
public:
    void Fields(engine::FieldList& f) {
        // This Fields hides the base class's, so the button's own fields must be listed by this
        // call.
        engine::Button::Fields(f);
        f(FIELDS(TextObject));
    }
    void SetText(std::string_view text) {
        if (TextObject) TextObject->SetText(text);
    }

    engine::Ref<engine::Text> TextObject;
};

}  // namespace velmora
