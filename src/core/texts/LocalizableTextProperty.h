#pragma once

// A text of a configuration record in all languages of the game. It is authored as the name that the text has
// in the text tables: "Name": "@ship.falcon".

#include <string>
#include <vector>

#include "core/texts/LanguageManager.h"
#include "engine/Fields.h"

namespace velmora {

class LocalizableTextProperty {
public:
    /// In that language alone; empty when it has none.
    const std::string& GetText(SupportedLanguages language) const;
    /// In the player's language, or in English when it isn't translated.
    const std::string& LocalizedText() const { return LanguageManager::Choose(Texts); }
    /// Languages in between that have no text yet get an empty one.
    void AddText(SupportedLanguages language, std::string text);

    std::string id;                  // "ship.falcon"
    std::vector<std::string> Texts;  // by language
};

}  // namespace velmora

template <>
struct engine::FieldTraits<velmora::LocalizableTextProperty>
    : engine::PlainFieldTraits<velmora::LocalizableTextProperty> {
    static void Read(velmora::LocalizableTextProperty& field, const Json& json, FieldReader& reader);
    static Json Write(const velmora::LocalizableTextProperty& field);
};
