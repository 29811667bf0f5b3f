#pragma once

// Would assign each player to a test group that sees its own version of the game. There are no such groups at
// present, and nothing calls this.

#include <string>

#include "engine/Platform.h"

namespace velmora {

class ABGroupManager {
public:
    /// Empty, since there are no groups. It still draws the random number that would choose one.
    std::string AssignABGroup() const {
        engine::TheRandom().Float();
        return {};
    }
};

}  // namespace velmora
