/*
 * Connects each button with the language of the same index and disables the button of the current
 * language.
 */
#include "screens/options/LanguageSelectionScreen.h"

namespace velmora::ui {

REGISTER_COMPONENT(LanguageSelectionScreen);

void LanguageSelectionScreen::OnCreate() {
    MenuScreen::OnCreate();
    // The index is captured by value: the button at index 1, German, chooses the language with the
    // value 1.
    for (size_t i = 0; i < Buttons.size(); ++i)
        Buttons[i]->Clicked.Add(this, [this, i] { Choose(static_cast<SupportedLanguages>(i)); });
}

void LanguageSelectionScreen::Choose(SupportedLanguages language) {
    LanguageManager::SetLanguage(language);
    UpdateButtons();
}

void LanguageSelectionScreen::UpdateButtons() {
    const auto current = static_cast<size_t>(LanguageManager::Language());
    for (size_t i = 0; i < Buttons.size(); ++i) Buttons[i]->SetInteractable(i != current);
}

}  // namespace velmora::ui
