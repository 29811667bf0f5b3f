#pragma once

// Looks up the configuration for an id in the player's data, for code that can't wait until the managers in
// rules/ have loaded theirs. All configurations of a kind are loaded at its first look-up.

#include <algorithm>
#include <memory>
#include <optional>
#include <string_view>
#include <vector>

#include "core/config/ConfigIndexManager.h"
#include "core/config/events/EventConfig.h"
#include "core/config/progress/AchievementConfig.h"
#include "core/config/ship/PlayerShipAbilityConfig.h"
#include "core/config/ship/ShipPartConfig.h"

namespace velmora::transaction::db {

template <class Config>
class ConfigsById {
public:
    /// None for an id that no configuration has.
    std::shared_ptr<Config> GetById(std::string_view id) {
        return Find([id](const Config& config) { return config.Id == id; });
    }

protected:
    template <class Test>
    std::shared_ptr<Config> Find(Test test) {
        if (!all) all = ConfigIndexManager::LoadAll<Config>();
        const auto found = std::ranges::find_if(*all, [&](const auto& config) { return test(*config); });
        return found == all->end() ? nullptr : *found;
    }

private:
    std::optional<std::vector<std::shared_ptr<Config>>> all;
};

class EventsById : public ConfigsById<EventConfig> {
public:
    /// The first event whose bosses give these rewards.
    std::shared_ptr<EventConfig> GetByBossRewardsId(std::string_view id) {
        return Find(
            [id](const EventConfig& event) { return event.BossRewards && event.BossRewards->Id == id; });
    }
};

struct ConfigHelper {
    static ConfigHelper& Instance() {
        static ConfigHelper helper;
        return helper;
    }

    ConfigsById<ShipPartConfig> ShipParts;
    ConfigsById<PlayerShipAbilityConfig> Techs;
    ConfigsById<AchievementConfig> Achievements;
    EventsById Events;
};

}  // namespace velmora::transaction::db
