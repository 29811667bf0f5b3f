#pragma once

// A text on a rectangle. Parts of it can have their own colour and size:
// "Costs <color=#ffd060>120</color> credits". An authored text that begins with "@" stands for one of the
// game's translated texts, and follows the player's language.

#include <optional>
#include <string>

#include "engine/ui/Graphic.h"

namespace engine {

class Text : public Graphic {
public:
    void Fields(FieldList& f);
    void OnLoaded();
    void OnAnimated() override { StyleChanged(); }

    const std::string& GetText() const { return text; }
    /// Shown as it is, also when it begins with "@". The same text again costs nothing.
    void SetText(std::string_view to);
    const TextStyle& Style() const { return style; }

    /// Draws only the first letters; the others keep their places. Line breaks don't count.
    void ShowLetters(size_t count);
    void ShowAllLetters() { ShowLetters(SIZE_MAX); }
    size_t ShownLetters() const { return shownLetters; }

    /// The letters with their places, as they are seen now.
    const TextLayout& Letters() const;
    /// How much it shrinks to fit its own rectangle.
    float OwnScale() const;

    void Paint(DrawList& list, const Rect& area) const override;
    vec2 ContentSize(vec2 offered) const override;

    /// Returns the text for the key behind "@". The game registers a function that looks up its translations.
    using Translator = std::string (*)(std::string_view key);
    static void SetTranslator(Translator translator);
    /// Translates all texts in the world again.
    static void LanguageChanged();

protected:
    void OnColorChanged() override { laidOutFor.reset(); }

private:
    void Translate();
    void StyleChanged();

    std::string authored;  // "Text" in the files
    std::string text;
    TextStyle style;
    mutable TextLayout letters;
    mutable std::optional<vec2> laidOutFor;  // the box; none when the letters are out of date
    mutable float ownScale = 1;
    size_t shownLetters = SIZE_MAX;
    mutable vec2 measured{0};
    mutable float measuredFor = -1;  // the width
};

}  // namespace engine
