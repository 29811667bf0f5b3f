/*
 * Registers ButtonWithText as a component and does nothing else.
 */
#include "ui/framework/ButtonWithText.h"

namespace velmora {
REGISTER_COMPONENT(ButtonWithText);
}
