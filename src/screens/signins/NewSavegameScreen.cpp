#include "screens/signins/NewSavegameScreen.h"

namespace velmora::ui {

REGISTER_COMPONENT(NewSavegameScreen);

void NewSavegameScreen::Show(bool) {
    CloudStateText->SetText(config->CloudHighestSector, config->CloudDimension);
}

void NewSavegameScreen::Update() {
    // Each tap counts: loading the other game may fail, and then the player tries again.
    config->EndedCallback(true);
}

}  // namespace velmora::ui
