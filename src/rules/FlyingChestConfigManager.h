#pragma once

// All chests that can fly through the level.

#include <memory>
#include <span>
#include <string_view>
#include <vector>

#include "engine/Routine.h"
#include "rules/Manager.h"

namespace velmora {

class FlyingChestConfig;

class FlyingChestConfigManager : public Manager<FlyingChestConfigManager> {
public:
    engine::Routine InitCo();

    std::span<const std::shared_ptr<FlyingChestConfig>> AllChestConfigs() const { return chestConfigs; }
    /// None for an unknown id.
    std::shared_ptr<FlyingChestConfig> GetById(std::string_view id) const;

private:
    std::vector<std::shared_ptr<FlyingChestConfig>> chestConfigs;
};

}  // namespace velmora
