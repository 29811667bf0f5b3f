#pragma once

// What an event gives besides its fights: its chest takes tokens again and again, and on its map stand
// treasures. Each is booked here; what comes back is what the player got, to be shown.

#include <optional>

#include "core/Reward.h"

namespace velmora {

class EventConfig;
struct EventReward;  // a step of the chest

namespace EventRewards {

/// What the chest gives for the next tokens; none when it is empty for good.
const velmora::EventReward* Next(const EventConfig& event);
/// None when there is none, or the player has too few tokens.
std::optional<Rewards> TakeNext(const EventConfig& event);
/// The treasure at the player's place on the map. None when there is something else.
std::optional<Rewards> OpenTreasure(const EventConfig& event);

}  // namespace EventRewards

}  // namespace velmora
