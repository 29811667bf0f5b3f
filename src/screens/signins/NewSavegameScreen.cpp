#include "screens/signins/NewSavegameScreen.h"

namespace velmora::ui {

REGISTER_COMPONENT(NewSavegameScreen);

void NewSavegameScreen::Show(bool) {
    CloudStateText->SetText(config->CloudHighestSector, config->CloudDimension);
}

void NewSavegameScreen::Update() {
    // Each tap counts: the way to the other game may be closed for a moment.
    config->EndedCallback(true);
}

}  // namespace velmora::ui
