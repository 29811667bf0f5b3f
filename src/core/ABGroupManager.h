#pragma once

// Could divide players into groups that see different versions of the game. There are no such versions now.

#include <string>

#include "engine/Platform.h"

namespace velmora {

class ABGroupManager {
public:
    /// The group's name: empty, since nobody belongs to one. The dice are thrown all the same.
    std::string AssignABGroup() const {
        engine::TheRandom().Float();
        return {};
    }
};

}  // namespace velmora
