#pragma once

// A bounty rush: for the next few bosses, the enemies of each sector count as killed, so the fight goes from
// boss to boss. The number of bosses left is saved with the player's data; this class reads it and raises
// Changed.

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
