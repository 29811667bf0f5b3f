#pragma once

// The game menu: the player's name and ship, and the buttons for the hangar, the options and the support.
// Each panel is a component of its own that needs nothing from this class.

#include "ui/MenuScreen.h"

namespace velmora::ui {

class GameMenuScreen : public MenuScreen {};

}  // namespace velmora::ui
