/*
 * Registers a screen whose whole behaviour is that of MenuScreen.
 */
#include "screens/gamemenu/GameMenuScreen.h"

namespace velmora::ui {

REGISTER_COMPONENT(GameMenuScreen);

}  // namespace velmora::ui
