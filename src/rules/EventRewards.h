#pragma once

// An event's rewards besides its fights: a chest that gives one reward after another for tokens, and
// treasures on the event's map. The functions book a reward and return what the player got, to be shown.

#include <optional>

#include "core/Reward.h"

namespace velmora {

class EventConfig;
struct EventReward;  // one reward of the chest

namespace EventRewards {

/// What the chest gives for the next tokens; none when it is empty for good.
const velmora::EventReward* Next(const EventConfig& event);
/// Books the chest's next reward. None when the chest is empty or the player has too few tokens.
std::optional<Rewards> TakeNext(const EventConfig& event);
/// Books the treasure at the player's place on the map. None when there is no treasure there.
std::optional<Rewards> OpenTreasure(const EventConfig& event);

}  // namespace EventRewards

}  // namespace velmora
