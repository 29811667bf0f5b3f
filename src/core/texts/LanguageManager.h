#pragma once

// The language in which the game speaks: the player's choice, or else that of the phone.

#include <array>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "engine/Callback.h"

namespace velmora {

/// Stored as one byte in the data folder, so the numbers never change. Aliased as
/// `LanguageManager::SupportedLanguages`.
enum class SupportedLanguages : uint8_t { EN, DE, FR, IT, ES_ES, RU, PT_BR, KO };

inline constexpr size_t kLanguageCount = 8;
/// The codes that operating systems and the text files use.
inline constexpr std::array<std::string_view, kLanguageCount> kLanguageCodes = {"en", "de", "fr", "it",
                                                                                "es", "ru", "pt", "ko"};
/// None for a code that isn't among them.
std::optional<SupportedLanguages> LanguageOf(std::string_view code);

class LanguageManager {
public:
    using SupportedLanguages = velmora::SupportedLanguages;

    static SupportedLanguages Language();
    /// Remembers the player's choice.
    static void SetLanguage(SupportedLanguages language);
    /// The stored choice, or else the device's language; English when the game doesn't have that one.
    static SupportedLanguages DetectLanguage();

    /// Of a text's translations, the one in the player's language, or the English one when that is missing.
    static const std::string& Choose(std::span<const std::string> texts);

    static inline engine::Event<> LanguageChanged;
};

}  // namespace velmora
