/*
 * Decides which language the game speaks and picks the matching translation from a list. The
 * language is detected on first use and then kept in one variable for the whole program. A change
 * is stored and applied before it is announced, so listeners already read the new language.
 */
#include "core/texts/LanguageManager.h"

#include <algorithm>

#include "engine/Log.h"
#include "engine/Platform.h"
#include "engine/World.h"
#include "engine/ui/Text.h"

namespace velmora {

namespace {
constexpr const char* kChoiceFile = "lang.dat";
std::optional<SupportedLanguages> currentLanguage;
}  // namespace

std::optional<SupportedLanguages> LanguageOf(std::string_view code) {
    const auto found = std::find(kLanguageCodes.begin(), kLanguageCodes.end(), code);
    if (found == kLanguageCodes.end()) return std::nullopt;
    // The position in the code list is the enum value, so both must keep the same order: "fr" at
    // position 2 gives FR.
    return static_cast<SupportedLanguages>(found - kLanguageCodes.begin());
}

SupportedLanguages LanguageManager::Language() {
    if (!currentLanguage) currentLanguage = DetectLanguage();
    return *currentLanguage;
}

void LanguageManager::SetLanguage(SupportedLanguages language) {
    const uint8_t choice = static_cast<uint8_t>(language);
    // A failed write only costs the memory of the choice: the new language still applies until the
    // program ends.
    if (!engine::TheFiles().Write(kChoiceFile, {&choice, 1}))
        engine::LogWarning("The choice of language couldn't be stored", kChoiceFile);
    currentLanguage = language;
    if (engine::World::Exists()) engine::Text::LanguageChanged();
    LanguageChanged();
}

SupportedLanguages LanguageManager::DetectLanguage() {
    if (engine::TheFiles().Exists(kChoiceFile)) {
        const auto stored = engine::TheFiles().ReadPart(kChoiceFile, 0, 1);
        if (stored && !stored->empty()) return static_cast<SupportedLanguages>(stored->front());
    }
    return LanguageOf(engine::Platform::Current().language).value_or(SupportedLanguages::EN);
}

const std::string& LanguageManager::Choose(std::span<const std::string> texts) {
    static const std::string none;
    const auto language = static_cast<size_t>(Language());
    // An index beyond the list counts as a missing translation: with two texts, IT (3) gets text
    // 0, the English one.
    if (language < texts.size() && !texts[language].empty()) return texts[language];
    return texts.empty() ? none : texts[0];
}

}  // namespace velmora
