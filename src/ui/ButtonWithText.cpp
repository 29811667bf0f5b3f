/*
 * Registers the component that joins a button to its text.
 */
#include "ui/ButtonWithText.h"

namespace velmora {
REGISTER_COMPONENT(ButtonWithText);
}
