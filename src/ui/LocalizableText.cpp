/*
 * Builds the shown text from a template and cached values. SetText and SetTime end in Fill, which
 * stores the values and fills the template. A change of language fills the new template from the
 * cache, or shows it bare when there are no values.
 */
#include "ui/LocalizableText.h"

#include "core/texts/GameUtil.h"
#include "core/texts/PreDefinedLocaManager.h"
#include "ui/TextIteratorBehaviour.h"

namespace velmora {

REGISTER_COMPONENT(LocalizableText);

void LocalizableText::OnCreate() {
    textIterator = Get<TextIteratorBehaviour>();
    LanguageManager::LanguageChanged.Add<&LocalizableText::OnLanguageChanged>(this);
    if (HasTemplate()) Show(Template());
}

void LocalizableText::OnDestroy() {
    LanguageManager::LanguageChanged.Remove<&LocalizableText::OnLanguageChanged>(this);
}

const std::string& LocalizableText::Template() const {
    // Static, because the function returns a reference to it.
    static const std::string valueAlone = "##1##";
    if (!HasTemplate()) return valueAlone;
    return isPreDefined ? PreDefinedLocaManager::Instance().GetText(PreDefinedId)
                        : LocalizedText.LocalizedText();
}

void LocalizableText::SetTime(engine::TimeSpan left) {
    const int64_t seconds = left.ticks / engine::kTicksPerSecond;
    const auto part = [&](int64_t unit, int64_t most) {
        // Divides down to the unit, then drops what belongs to the next larger one: 93784 seconds
        // are 1 day, 26 % 24 = 2 hours, 1563 % 60 = 3 minutes and 4 seconds.
        return util::GameUtil::format2digit(static_cast<int32_t>(seconds / unit % most));
    };
    SetText(seconds / 86400, part(3600, 24), part(60, 60), part(1, 60));
}

void LocalizableText::Fill(std::vector<std::string> values) {
    cachedValues = std::move(values);
    Show(util::GameUtil::FillPlaceholders(Template(), cachedValues));
}

void LocalizableText::Show(const std::string& shown) {
    if (textIterator)
        textIterator->SetText(shown);
    else
        Get<engine::Text>()->SetText(shown);
}

void LocalizableText::OnLanguageChanged() {
    // Fill takes a copy, so its move into cachedValues doesn't empty its own source.
    if (!cachedValues.empty()) return Fill(cachedValues);
    if (!HasTemplate()) return;
    // A text that has been typed to its end isn't typed again in the new language.
    if (textIterator && textIterator->IsRunning())
        textIterator->SetText(Template());
    else
        Get<engine::Text>()->SetText(Template());
}

std::string LocalizableText::EscapeMarkup(std::string written) {
    // "<b>Max" becomes "‹b>Max", which opens no tag but still reads the same.
    util::GameUtil::ReplaceAll(written, "<", "‹");
    return written;
}

}  // namespace velmora
