#include "screens/signins/NewSavegameScreen.h"

namespace velmora::ui {

REGISTER_COMPONENT(NewSavegameScreen);

void NewSavegameScreen::Show(bool) {
    CloudStateText->SetText(config->CloudHighestSector, config->CloudDimension);
}

void NewSavegameScreen::Update() {
    // Not CallOnce, so that the player can tap again when the game can't switch at the moment.
    config->EndedCallback(true);
}

}  // namespace velmora::ui
