#include "ui/NewSavegameScreen.h"

namespace velmora {

REGISTER_COMPONENT(NewSavegameScreen);

void NewSavegameScreen::Show(bool) {
    if (config) CloudStateText->SetText(config->CloudHighestSector, config->CloudDimension);
}

void NewSavegameScreen::Update() {
    // Each tap counts: loading the other game may fail, and then the player tries again.
    if (config) config->EndedCallback();
}

}  // namespace velmora
