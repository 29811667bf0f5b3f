/*
 * A tap on ClickCatcher and the back key both end in Close, which answers the opener through the
 * config's ClosedCallback.
 */
#pragma once

// Shows a longer text as it is.

#include "engine/ui/Text.h"
#include "ui/Dialog.h"

namespace velmora {

class LogScreenConfig : public SimpleScreenConfig {
public:
    std::string Text;
};

class LogScreenUI : public ScreenOf<LogScreenConfig, Dialog> {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(ClickCatcher, Text)); }
    // Connected here and not in Init, which runs again at each opening.
    void OnCreate() override { WhenTapped<&LogScreenUI::Close>(ClickCatcher, this); }
    void Init(const ScreenConfigPtr& opened) override;

    engine::Ref<engine::Button> ClickCatcher;
    engine::Ref<engine::Text> Text;

private:
    void OnBackKey() override { Close(); }
    void Close();
};

}  // namespace velmora
