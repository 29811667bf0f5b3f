/*
 * Registers the news screen, whose behaviour is written in its header.
 */
#include "screens/messages/BroadcastMessageScreen.h"

namespace velmora::ui {

REGISTER_COMPONENT(BroadcastMessageScreen);

}  // namespace velmora::ui
