#pragma once

// Fills the placeholders of a translated text with values: "Welcome back, ##1##!". The text follows the
// player's language and keeps its values. It is shown by the Text on the same object, letter by letter when
// there is a TextIteratorBehaviour, too. Without a translated text, only the first value is shown.
//
//     "Sector": { "use": "ui/Headline", "LocalizableText": { "LocalizedText": "@hud.sector" } }
//     sector->SetText(number);

#include <concepts>
#include <string>
#include <vector>

#include "core/texts/LocalizableTextProperty.h"
#include "engine/Time.h"
#include "engine/ui/Text.h"

namespace velmora {

class TextIteratorBehaviour;

class LocalizableText : public engine::Component {
public:
    using Needs = engine::Text;

    void Fields(engine::FieldList& f) { f(FIELDS(isPreDefined, PreDefinedId, LocalizedText)); }

    /// The values for ##1## to ##4##: texts or whole numbers.
    void SetText(const auto&... values) requires(sizeof...(values) >= 1 && sizeof...(values) <= 4) {
        Fill({AsText(values)...});
    }
    /// The whole days, then hours, minutes and seconds with two digits each.
    void SetTime(engine::TimeSpan left);
    /// Disables the markup in what a player wrote, such as a name, so that it can't change the colours and
    /// sizes of the text around it.
    static std::string EscapeMarkup(std::string written);

    void OnCreate() override;
    void OnDestroy() override;

    bool isPreDefined = false;  // one of the texts that code knows by an id
    std::string PreDefinedId;
    LocalizableTextProperty LocalizedText;

private:
    static std::string AsText(const std::string& value) { return value; }
    static std::string AsText(std::integral auto value) { return std::to_string(value); }

    bool HasTemplate() const { return isPreDefined || !LocalizedText.id.empty(); }
    const std::string& Template() const;
    void Fill(std::vector<std::string> values);
    void Show(const std::string& shown);
    void OnLanguageChanged();

    std::vector<std::string> cachedValues;  // empty while the template is shown as it is
    engine::Ref<TextIteratorBehaviour> textIterator;
};

}  // namespace velmora
