#pragma once

// Each wheel of fortune can be turned free of charge once a day. The day ends at midnight in the player's
// time zone.

#include <string>

#include "core/Reward.h"
#include "engine/Time.h"
#include "rules/Manager.h"

namespace velmora {

class WheelOfFortuneManager : public Manager<WheelOfFortuneManager> {
public:
    bool IsFreeSpinavailable(const std::string& id) const;
    /// Zero when it can be turned now.
    engine::TimeSpan GetTimeTillNextFreeSpin(const std::string& id) const;
    /// Books a turn and what it wins. The turn is free if possible, and otherwise costs that many items.
    bool Spin(const std::string& id, const Reward& won, ConsumableItemType price, int amount) const;
};

}  // namespace velmora
