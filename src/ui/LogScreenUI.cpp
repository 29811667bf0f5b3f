/*
 * Copies the config's text to the screen after ScreenOf::Init has stored that config.
 */
#include "ui/LogScreenUI.h"

namespace velmora {

REGISTER_COMPONENT(LogScreenUI);

void LogScreenUI::Init(const ScreenConfigPtr& opened) {
    ScreenOf::Init(opened);
    Text->SetText(config->Text);
}

void LogScreenUI::Close() { CallOnce(config->ClosedCallback); }

}  // namespace velmora
