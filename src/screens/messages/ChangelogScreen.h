/*
 * The button and the back key both lead to Close, which reports the end of the screen through the
 * ClosedCallback of its config.
 */
#pragma once

// What a new version brings.

#include "ui/Dialog.h"

namespace velmora::ui {

class ChangelogScreen : public ScreenOf<SimpleScreenConfig, Dialog> {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(OKButton)); }
    void OnCreate() override { WhenTapped<&ChangelogScreen::Close>(OKButton, this); }

private:
    void OnBackKey() override { Close(); }
    void Close() { CallOnce(config->ClosedCallback); }

    engine::Ref<engine::Button> OKButton;
};

}  // namespace velmora::ui
