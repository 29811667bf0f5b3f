#pragma once

// The languages of the game. A tap changes every text at once; the screen stays open to look at it.

#include <array>

#include "core/texts/LanguageManager.h"
#include "ui/MenuScreen.h"

namespace velmora::ui {

class LanguageSelectionScreen : public MenuScreen {
public:
    void Fields(engine::FieldList& f) {
        MenuScreen::Fields(f);
        constexpr const char* names[] = {"English", "German",  "France", "Italian",
                                         "Spanish", "Russian", "Brazil", "Korean"};
        static_assert(std::size(names) == kLanguageCount);
        for (size_t i = 0; i < Buttons.size(); ++i) f.Required(names[i], Buttons[i]);
    }
    void Show(bool) override { UpdateButtons(); }
    void OnCreate() override;

private:
    void Choose(SupportedLanguages language);
    void UpdateButtons();

    std::array<engine::Ref<TutorialAwareButton>, kLanguageCount>
        Buttons;  // in the order of SupportedLanguages
};

}  // namespace velmora::ui
