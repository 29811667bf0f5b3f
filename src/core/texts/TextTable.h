#pragma once

// What the game says, in all its languages. Each file in assets/texts/ holds the texts of one topic:
//
//     {
//         "buy": { "en": "Buy", "de": "Kaufen", "fr": "Acheter", ... },
//         "sold": { ... }
//     }
//
// Templates and records refer to the first one of assets/texts/shop.json as "@shop.buy".

#include <array>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>

#include "core/texts/LanguageManager.h"
#include "engine/Assets.h"

namespace velmora {

class TextTable : public engine::Asset {
public:
    struct Entry {
        std::array<std::string, kLanguageCount> texts;  // empty where a translation is missing
        int line = 0;
    };

    /// None when there is no text of that name.
    const Entry* Find(const std::string& name) const;
    const std::unordered_map<std::string, Entry>& Entries() const { return entries; }

    /// Finds a text by its whole name, such as "shop.buy".
    static const Entry* FindText(std::string_view id);

private:
    friend struct engine::AssetTraits<TextTable>;
    std::unordered_map<std::string, Entry> entries;
};

/// The text in the player's language, or in English when it isn't translated; the id when there is no such
/// text. This is what a label shows for "@" and the id.
std::string TextOf(std::string_view id);

}  // namespace velmora

template <>
struct engine::AssetTraits<velmora::TextTable> {
    static const AssetClass& Class();
};
