#pragma once

// Warnings, and the question whether the player is sure.

#include "ui/Dialog.h"
#include "ui/LocalizableText.h"

namespace velmora {

/// Shows a message until the player closes it.
class WarningOverlay : public ScreenOf<SimpleScreenConfig, Dialog> {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(ClickCatcher, CloseButton)); }
    void OnCreate() override;

    engine::Ref<engine::Button> ClickCatcher;
    engine::Ref<TutorialAwareButton> CloseButton;

private:
    void OnBackKey() override { Close(); }
    void Close();
};

class SimpleWarningOverlay : public WarningOverlay {};
/// Says why something is still locked.
class GenericWarningOverlay : public WarningOverlay {};

struct QuestionDetails {
    std::string Text = {};  // what the question is about, such as a friend's name
    bool CanSayYes = true;  // false disables the yes button
    double Price = 0;       // of a yes, in crystals. The calling code books it.
};

/// See ui/Ask.h.
class YesNoWarningConfig : public ScreenConfig, public QuestionDetails {
public:
    engine::Callback<bool> ClosedCallback;
};

/// Anything but a tap on "yes" means no.
class YesNoWarningOverlay : public ScreenOf<YesNoWarningConfig, Dialog> {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(ClickCatcher, YesButton, NoButton));
        f(FIELDS(Text, Price, HeedsTutorial));
    }
    void OnCreate() override;
    void Init(const ScreenConfigPtr& opened) override;

private:
    void OnBackKey() override { No(); }
    void Yes();
    void No() { CallOnce(config->ClosedCallback, false); }

    engine::Ref<engine::Button> ClickCatcher;
    engine::Ref<TutorialAwareButton> YesButton, NoButton;
    engine::Ref<LocalizableText> Text;
    engine::Ref<engine::Text> Price;
    bool HeedsTutorial = true;  // false: works even while the tutorial blocks all buttons
};

}  // namespace velmora
