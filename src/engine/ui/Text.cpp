/*
 * Lays out a text for its rectangle and keeps the result until the text, style, colour or box
 * changes. Loading, translating and SetText end in StyleChanged, which drops what was laid out and
 * measured; OwnScale and ContentSize make it again when asked. Paint gets its letters from
 * Letters, which prefers the scale of a SharedTextSize around the text to its own.
 */
#include "engine/ui/Text.h"

#include "engine/World.h"
#include "engine/ui/SharedTextSize.h"

namespace engine {

REGISTER_COMPONENT(Text);

namespace {
Text::Translator translate = nullptr;
}

void Text::Fields(FieldList& f) {
    Graphic::Fields(f);
    f("Text", authored);
    f("FontSize", style.size);
    f("SmallestSize", style.smallestSize);
    f("FontWeight", style.weight);
    f("Horizontal", style.horizontal);
    f("Vertical", style.vertical);
    f("Wrap", style.wrap);
    f("LineSpacing", style.lineSpacing);
    f("LowerColor", style.lowerColor);
    f("Outline", style.outline);
    f("OutlineWidth", style.outlineWidth);
    f("Shadow", style.shadow);
    f("ShadowOffset", style.shadowOffset);
}

void Text::OnLoaded() {
    Graphic::OnLoaded();
    Translate();
}

void Text::Translate() {
    // A lone "@" is shown as it is, and so is a key while no translator is set.
    const bool isKey = translate && authored.size() > 1 && authored[0] == '@';
    text = isKey ? translate(std::string_view(authored).substr(1)) : authored;
    StyleChanged();
}

void Text::SetTranslator(Translator translator) { translate = translator; }

void Text::LanguageChanged() {
    for (const auto& root : World::Current().Roots())
        root->ForEachInChildren<Text>([](Text& shown) {
            if (shown.authored.starts_with('@')) shown.Translate();
        });
}

void Text::SetText(std::string_view to) {
    if (to == text) return;
    text = to;
    // Without its key, this text is left alone by later changes of language.
    authored.clear();
    StyleChanged();
}

void Text::StyleChanged() {
    laidOutFor.reset();
    measuredFor = -1;
    ContentChanged();
}

void Text::ShowLetters(size_t count) {
    if (count == shownLetters) return;
    shownLetters = count;
    Place().Redraw();
}

float Text::OwnScale() const {
    const vec2 box = Place().Size();
    if (laidOutFor == box) return ownScale;
    TextStyle colored = style;
    colored.color = color;
    letters = TextLayout::Make(text, colored, box);
    ownScale = letters.scale;
    laidOutFor = box;
    return ownScale;
}

const TextLayout& Text::Letters() const {
    const float own = OwnScale();
    const SharedTextSize* shared = SharedTextSize::Around(Place());
    const float scale = shared ? shared->Scale() : own;
    // OwnScale has filled laidOutFor just before. If the text fits at 1 but the group needs 0.8,
    // the letters are made again at 0.8, while ownScale stays 1 for the group to compare.
    if (scale != letters.scale) letters = TextLayout::Make(text, letters.style, *laidOutFor, scale);
    return letters;
}

void Text::Paint(DrawList& list, const Rect& area) const {
    if (text.empty() || color.a <= 0) return;
    list.AddText(Letters(), area.from, shownLetters);
}

vec2 Text::ContentSize(vec2 offered) const {
    // Only the width counts: the text is measured with a height of 0, whatever height is offered.
    if (offered.x != measuredFor) {
        measured = glm::ceil(TextLayout::Make(text, style, {offered.x, 0}).size);
        measuredFor = offered.x;
    }
    return measured;
}

}  // namespace engine
