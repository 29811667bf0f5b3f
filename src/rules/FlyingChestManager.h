#pragma once

// Which chest flies through the level next. It is drawn at random from those that may come now, and then
// stays the next one, also through a restart, until the player has opened or refused it.

#include <memory>

#include "core/Reward.h"
#include "engine/Time.h"
#include "rules/Manager.h"

namespace velmora {

class FlyingChestConfig;

class FlyingChestManager : public Manager<FlyingChestManager> {
public:
    /// When the player opened or refused the last one, in UTC.
    engine::DateTime LastChest() const;
    /// None while no chest may come: because of cooldowns, events that aren't running, or a full disk.
    std::shared_ptr<FlyingChestConfig> CurrentChest();
    /// What it holds for this player now.
    Reward ContentOf(const FlyingChestConfig& chest) const;
    /// Books the end of the current chest: opened for a watched advertisement, or left shut. False when that
    /// can't be booked.
    bool Open(const Reward& content, bool adWatched) const;
};

}  // namespace velmora
