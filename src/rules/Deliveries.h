#pragma once

// What was booked while nobody could show it to the player: goods that the store brings late, the reward for
// an advertisement whose screen has gone. The cards are shown with the player's next tap, once the fight
// leaves room.

#include <utility>

#include "core/Reward.h"
#include "rules/Manager.h"

namespace velmora {

class Deliveries : public Manager<Deliveries> {
public:
    void Add(const Rewards& booked) { waiting.insert(waiting.end(), booked.begin(), booked.end()); }
    bool Any() const { return !waiting.empty(); }
    /// Whoever shows them takes them.
    Rewards Take() { return std::exchange(waiting, {}); }

private:
    Rewards waiting;
};

}  // namespace velmora
