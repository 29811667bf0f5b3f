#pragma once

// The game's menu: who the player is, the ship, and the ways to the hangar, the options and the support. Its
// panels each look after themselves.

#include "ui/MenuScreen.h"

namespace velmora::ui {

class GameMenuScreen : public MenuScreen {};

}  // namespace velmora::ui
