/*
 * Reads text tables from JSON and finds their entries by a name such as "shop.buy". Labels reach
 * this through TextOf, which looks up the entry and lets LanguageManager choose the translation.
 * Loading goes through the asset class at the end, which turns each member of a file into an
 * entry.
 */
#include "core/texts/TextTable.h"

#include "engine/ui/Text.h"

namespace velmora {

namespace {

// Runs at the start of the program, and makes labels look up their texts here.
[[maybe_unused]] const bool areLabelsTranslated = (engine::Text::SetTranslator(&TextOf), true);

// Reading goes on after a fault, so one pass can report several, and the entry is returned even
// then.
TextTable::Entry ReadEntry(const engine::Json& json, engine::FieldReader& reader) {
    TextTable::Entry entry;
    entry.line = json.Line();
    if (!json.Is(engine::Json::Kind::Object))
        reader.Report(json, "a text for each language belongs here: { \"en\": \"...\", \"de\": \"...\" }");
    for (const auto& [code, text] : json.Members()) {
        if (const auto language = LanguageOf(code))
            engine::ReadText(entry.texts[static_cast<size_t>(*language)], text, reader);
        else
            reader.Report(text, "unknown language \"" + code + "\"");
    }
    // Index 0 is English, which LanguageManager::Choose falls back to, so this is the one
    // translation that is required.
    if (entry.texts[0].empty()) reader.Report(json, "the English text is missing");
    return entry;
}

}  // namespace

const TextTable::Entry* TextTable::Find(const std::string& name) const {
    const auto found = entries.find(name);
    // The pointer leads into the map, so it is valid only as long as the table is.
    return found == entries.end() ? nullptr : &found->second;
}

const TextTable::Entry* TextTable::FindText(std::string_view id) {
    // Only the first dot splits: "shop.gem.big" means the entry "gem.big" of the table "shop". A
    // name without a dot finds nothing.
    const size_t dot = id.find('.');
    if (dot == std::string_view::npos) return nullptr;
    const auto table = engine::Assets::TryLoad<TextTable>(std::string(id.substr(0, dot)));
    return table ? table->Find(std::string(id.substr(dot + 1))) : nullptr;
}

std::string TextOf(std::string_view id) {
    const TextTable::Entry* entry = TextTable::FindText(id);
    return entry ? LanguageManager::Choose(entry->texts) : std::string(id);
}

}  // namespace velmora

const engine::AssetClass& engine::AssetTraits<velmora::TextTable>::Class() {
    static const AssetClass type{
        "text table",
        "texts/",
        {".json"},
        [](const std::string& file, const std::string& path, Faults& faults) -> std::shared_ptr<Asset> {
            const std::string shown = "texts/" + path + ".json";
            const auto json = ReadJsonFile(file, shown, faults);
            if (!json) return nullptr;
            FieldReader reader(shown, faults);
            const auto table = std::make_shared<velmora::TextTable>();
            // Of two entries with the same name, emplace keeps the first.
            for (const auto& [name, texts] : json->Members())
                table->entries.emplace(name, velmora::ReadEntry(texts, reader));
            return table;
        }};
    return type;
}
