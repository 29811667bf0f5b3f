#pragma once

// A bounty rush: for a few bosses whole sectors count as cleared, and the fight goes from boss to boss. The
// count is the player's data; here one asks whether a rush runs, and hears when that changes.

#include "engine/Callback.h"
#include "rules/Manager.h"

namespace velmora {

class BountyRushContext : public Manager<BountyRushContext> {
public:
    BountyRushContext();

    int RushCount() const;
    bool IsActive() const { return RushCount() > 0; }

    engine::Event<> Changed;
    void NotifyChanged() { Changed(); }
};

}  // namespace velmora
