/*
 * Keeps a text's translations in a list indexed by language, and converts between them and the
 * authored name. Reading looks the name up in the text tables and copies the translations; writing
 * gives back the name alone, so texts from AddText aren't written.
 */
#include "core/texts/LocalizableTextProperty.h"

#include "core/texts/TextTable.h"

namespace velmora {

const std::string& LocalizableTextProperty::GetText(SupportedLanguages language) const {
    static const std::string none;
    const auto index = static_cast<size_t>(language);
    return index < Texts.size() ? Texts[index] : none;
}

void LocalizableTextProperty::AddText(SupportedLanguages language, std::string text) {
    const auto index = static_cast<size_t>(language);
    // Grows only as far as needed: FR (2) on an empty list makes three entries, the first two
    // empty.
    if (index >= Texts.size()) Texts.resize(index + 1);
    Texts[index] = std::move(text);
}

}  // namespace velmora

namespace engine {

void FieldTraits<velmora::LocalizableTextProperty>::Read(velmora::LocalizableTextProperty& field,
                                                         const Json& json, FieldReader& reader) {
    // Clears the old value first, so null or a faulty name leaves an empty text.
    field = {};
    if (json.Is(Json::Kind::Null)) return;
    if (!json.Text().starts_with('@'))
        return reader.Report(json, "the name of a text belongs here, such as \"@shop.buy\"");
    const std::string id = json.Text().substr(1);
    const velmora::TextTable::Entry* entry = velmora::TextTable::FindText(id);
    if (!entry) return reader.Report(json, "there is no text \"" + json.Text() + "\"");
    field.id = id;
    field.Texts.assign(entry->texts.begin(), entry->texts.end());
}

Json FieldTraits<velmora::LocalizableTextProperty>::Write(const velmora::LocalizableTextProperty& field) {
    return field.id.empty() ? Json() : Json("@" + field.id);
}

}  // namespace engine
