/*
 * Registers the changelog screen, whose methods are inline in its header.
 */
#include "screens/messages/ChangelogScreen.h"

namespace velmora::ui {

REGISTER_COMPONENT(ChangelogScreen);

}  // namespace velmora::ui
