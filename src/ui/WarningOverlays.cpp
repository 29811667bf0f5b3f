#include "ui/WarningOverlays.h"

namespace velmora {

REGISTER_COMPONENT(SimpleWarningOverlay);
REGISTER_COMPONENT(GenericWarningOverlay);
REGISTER_COMPONENT(YesNoWarningOverlay);

void WarningOverlay::OnCreate() {
    WhenTapped<&WarningOverlay::Close>(ClickCatcher, this);
    WhenTapped<&WarningOverlay::Close>(CloseButton, this);
}

void WarningOverlay::Close() { CallOnce(config->ClosedCallback); }

void YesNoWarningOverlay::OnCreate() {
    WhenTapped<&YesNoWarningOverlay::No>(ClickCatcher, this);
    WhenTapped<&YesNoWarningOverlay::Yes>(YesButton, this);
    WhenTapped<&YesNoWarningOverlay::No>(NoButton, this);
}

void YesNoWarningOverlay::Init(const ScreenConfigPtr& opened) {
    ScreenOf::Init(opened);
    if (Text) Text->SetText(LocalizableText::Harmless(config->Text));
}

void YesNoWarningOverlay::Answer(bool yes) { CallOnce(config->ClosedCallback, yes); }

}  // namespace velmora
