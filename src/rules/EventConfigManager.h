#pragma once

// All timed events, whether they are running or not.

#include <memory>
#include <span>
#include <string_view>
#include <vector>

#include "engine/Routine.h"
#include "rules/Manager.h"

namespace velmora {

class EventConfig;

class EventConfigManager : public Manager<EventConfigManager> {
public:
    engine::Routine InitCo();

    std::span<const std::shared_ptr<EventConfig>> EventConfigs() const { return eventConfigs; }
    /// None for an unknown id.
    std::shared_ptr<EventConfig> GetById(std::string_view id) const;
    /// Whether the player has enough tokens for the next reward of a running event.
    bool HasUntakenRewards() const;

private:
    std::vector<std::shared_ptr<EventConfig>> eventConfigs;
};

}  // namespace velmora
