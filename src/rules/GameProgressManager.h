#pragma once

// How far the player has come.

#include "rules/Manager.h"

namespace velmora {

class GameProgressManager : public Manager<GameProgressManager> {
public:
    int HighestSector() const;
};

}  // namespace velmora
