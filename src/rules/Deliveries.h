#pragma once

// Rewards that were booked when no screen could show them: goods that the store delivers late, or the reward
// for an advertisement whose screen was closed. Their cards are shown at the player's next tap, as soon as
// the fight allows it.

#include <utility>

#include "core/Reward.h"
#include "rules/Manager.h"

namespace velmora {

class Deliveries : public Manager<Deliveries> {
public:
    void Add(const Rewards& booked) { waiting.insert(waiting.end(), booked.begin(), booked.end()); }
    bool Any() const { return !waiting.empty(); }
    /// Returns the rewards and clears the list. The caller shows them.
    Rewards Take() { return std::exchange(waiting, {}); }

private:
    Rewards waiting;
};

}  // namespace velmora
