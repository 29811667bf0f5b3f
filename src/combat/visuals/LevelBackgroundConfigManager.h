#pragma once

// All backgrounds that sectors and events can have.

#include <memory>
#include <string_view>
#include <vector>

#include "core/config/level/LevelBackgroundConfig.h"
#include "engine/Routine.h"
#include "rules/Manager.h"

namespace velmora {

class LevelBackgroundConfigManager : public Manager<LevelBackgroundConfigManager> {
public:
    using Configs = std::vector<std::shared_ptr<LevelBackgroundConfig>>;

    engine::Routine InitCo();

    Configs GetBySector(int sector) const;
    /// By the name of its file; null when there is no such background.
    std::shared_ptr<LevelBackgroundConfig> GetByName(std::string_view name) const;

private:
    Configs backgroundConfigs;
};

}  // namespace velmora
