#include "ui/LogScreenUI.h"

namespace velmora {

REGISTER_COMPONENT(LogScreenUI);

void LogScreenUI::Init(const ScreenConfigPtr& opened) {
    config = std::dynamic_pointer_cast<Config>(opened);
    if (config) Text->SetText(config->Text);
}

void LogScreenUI::Close() {
    if (config) CallOnce(config->ClosedCallback);
}

}  // namespace velmora
