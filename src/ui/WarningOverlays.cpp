#include "ui/WarningOverlays.h"

namespace velmora {

REGISTER_COMPONENT(SimpleWarningOverlay);
REGISTER_COMPONENT(GenericWarningOverlay);
REGISTER_COMPONENT(YesNoWarningOverlay);

void WarningOverlay::OnCreate() {
    Listen<&WarningOverlay::Close>(ClickCatcher, this);
    Listen<&WarningOverlay::Close>(CloseButton, this);
}

void WarningOverlay::Close() {
    if (config) CallOnce(config->ClosedCallback);
}

void YesNoWarningOverlay::OnCreate() {
    Listen<&YesNoWarningOverlay::No>(ClickCatcher, this);
    Listen<&YesNoWarningOverlay::Yes>(YesButton, this);
    Listen<&YesNoWarningOverlay::No>(NoButton, this);
}

void YesNoWarningOverlay::Init(const ScreenConfigPtr& opened) {
    config = std::dynamic_pointer_cast<Config>(opened);
    if (Text && config) Text->SetText(LocalizableText::Harmless(config->Text));
}

void YesNoWarningOverlay::Answer(bool yes) {
    if (config) CallOnce(config->ClosedCallback, yes);
}

}  // namespace velmora
