/*
 * Registers the screen for developers' messages; its methods are in the header.
 */
#include "screens/messages/DevMessageScreen.h"

namespace velmora::ui {

REGISTER_COMPONENT(DevMessageScreen);

}  // namespace velmora::ui
