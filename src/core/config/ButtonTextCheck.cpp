/*
 * Finds pairs of neighbouring buttons that were designed with equal letters but show clearly
 * different sizes. FindLabels collects the visible button texts of a screen, and
 * FindUnequalButtons compares each with each. For a template, CheckButtonTexts builds the screen
 * anew in every language, because the size of a text depends on its words. It swaps the global
 * translator for that time and puts the usual one back at the end.
 */
#include "core/config/ButtonTextCheck.h"

#include <algorithm>

#include "core/texts/TextTable.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/SharedTextSize.h"
#include "engine/ui/Text.h"

using engine::Json;
using engine::Object;
using engine::Rect;
using engine::Text;

namespace velmora {

namespace {

/// Letters below this fraction of a neighbour's size look like a mistake.
constexpr float kAlike = 0.85f;
/// Buttons further apart than this fraction of the smaller one's height don't count as neighbours.
constexpr float kNear = 0.5f;

// Points into the screen's objects, so a label must not outlive the screen.
struct Label {
    const Text* text;
    Rect button;  // on the screen
    // The size after shrinking: style size 40 at a scale of 0.5 gives 20.
    float LetterSize() const { return text->Style().size * text->OwnScale(); }
};

// Walks down the tree and hands on the nearest button above, so a text deep inside a button still
// belongs to it. An inactive object hides its children too.
void FindLabels(const Object& object, const engine::Button* button, std::vector<Label>& found) {
    if (!object.IsActiveSelf()) return;
    if (const auto* own = object.Get<engine::Button>()) button = own;
    const Text* text = object.Get<Text>();
    if (button && text && !text->GetText().empty()) found.push_back({text, button->Place().OnScreen()});
    for (const auto& child : object.Children()) FindLabels(*child, button, found);
}

/// Side by side, or one below the other.
bool AreNeighbours(const Rect& a, const Rect& b) {
    // The overlap in each direction; a negative number is the width of the gap. Two buttons 100
    // wide and 40 high with 10 between them share -10 across and 40 down. The gap is below the
    // limit of 20 and the shared height above half of 40, so they are neighbours.
    const engine::vec2 shared = glm::min(a.to, b.to) - glm::max(a.from, b.from);
    const engine::vec2 smaller = glm::min(a.Size(), b.Size());
    const float near = -kNear * smaller.y;
    const auto lieAlong = [&](int along) {
        return shared[along] <= 0 && shared[along] > near && shared[1 - along] > smaller[1 - along] / 2;
    };
    return lieAlong(0) || lieAlong(1);
}

// Texts under the same SharedTextSize are left out of the comparison.
bool HaveOneSize(const Text& a, const Text& b) {
    const auto* shared = engine::SharedTextSize::Around(a.Place());
    return shared && shared == engine::SharedTextSize::Around(b.Place());
}

}  // namespace

std::vector<std::string> FindUnequalButtons(const Object& screen) {
    std::vector<Label> labels;
    FindLabels(screen, nullptr, labels);
    std::vector<std::string> complaints;
    for (const Label& small : labels)
        for (const Label& large : labels)
            if (small.text->Style().size == large.text->Style().size &&
                small.LetterSize() < large.LetterSize() * kAlike &&
                AreNeighbours(small.button, large.button) && !HaveOneSize(*small.text, *large.text))
                complaints.push_back("\"" + small.text->GetText() + "\" has much smaller letters than \"" +
                                     large.text->GetText() + "\" beside it");
    return complaints;
}

namespace {

// Set by the loop in CheckButtonTexts; the translator gets nothing but an id, so it reads the
// language from here.
size_t spokenLanguage = 0;

std::string TextInSpokenLanguage(std::string_view id) {
    const TextTable::Entry* entry = TextTable::FindText(id);
    return entry ? entry->texts[spokenLanguage] : std::string();
}

}  // namespace

void CheckButtonTexts(const std::string& file, const engine::Template& made, engine::Faults& faults) {
    // A lone button has no neighbour, which spares building the screen in every language.
    if (made.Root().GetAllInChildren<engine::Button>().size() < 2) return;
    const Json onCanvas =
        Json::Object({{"Canvas", Json::Object()}, {"Screen", Json::Object({{"use", made.Root().Origin()}})}});
    // Has to be in place before ReadNode builds the texts.
    Text::SetTranslator(&TextInSpokenLanguage);
    for (spokenLanguage = 0; spokenLanguage < kLanguageCount; ++spokenLanguage) {
        engine::Faults alreadyKnown;
        const auto canvas = engine::ReadNode(onCanvas, "Canvas", file, alreadyKnown);
        for (const std::string& complaint : FindUnequalButtons(*canvas))
            faults.push_back({file, 1, std::string(kLanguageCodes[spokenLanguage]) + ": " + complaint});
    }
    // Otherwise later texts would go on using the language where the loop stopped.
    Text::SetTranslator(&TextOf);
}

}  // namespace velmora
