#pragma once

// A name that nothing else has: "8c5c5a3a-f18f-4d52-860a-e8e8d1248ae9".

#include <string>

namespace engine {

/// Without a throw of the game's own dice.
std::string NewGuid();

}  // namespace engine
