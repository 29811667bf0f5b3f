#include "screens/ExitGameScreen.h"

namespace velmora::ui {

REGISTER_COMPONENT(ExitGameScreen);

void ExitGameScreen::Answer(bool leave) { CallOnce(config->EndedCallback, leave); }

}  // namespace velmora::ui
