#pragma once

// A question with two answers. The back key and a touch beside the question mean no.

#include "ui/Dialog.h"

namespace velmora::ui {

class YesNoScreen : public Dialog {
public:
    void Fields(engine::FieldList& f) {
        f.Required("YesButton", YesButton);
        f.Required("NoButton", NoButton);
        f.Required("ClickCatcher", ClickCatcher);
    }
    void OnCreate() override {
        WhenTapped<&YesNoScreen::OnYes>(YesButton, this);
        WhenTapped<&YesNoScreen::OnNo>(NoButton, this);
        WhenTapped<&YesNoScreen::OnNo>(ClickCatcher, this);
    }

private:
    virtual void Answer(bool yes) = 0;
    void OnBackKey() override { OnNo(); }
    void OnYes() { Answer(true); }
    void OnNo() { Answer(false); }

    engine::Ref<engine::Button> YesButton, NoButton, ClickCatcher;
};

}  // namespace velmora::ui
