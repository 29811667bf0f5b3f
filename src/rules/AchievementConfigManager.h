#pragma once

// All achievements, by kind and in the order of their screen.

#include <memory>
#include <vector>

#include "core/AchievementTypes.h"
#include "engine/Routine.h"
#include "rules/Manager.h"

namespace velmora {

class AchievementConfig;

class AchievementConfigManager : public Manager<AchievementConfigManager> {
public:
    AchievementConfigManager();
    ~AchievementConfigManager() override;
    engine::Routine InitCo();

    /// None for a kind without configuration.
    const AchievementConfig* GetByType(AchievementType type) const;
    const std::vector<std::shared_ptr<const AchievementConfig>>& Achievements() const {
        return sortedAchivements;
    }

private:
    std::vector<const AchievementConfig*> achievementsLookup;  // by kind
    std::vector<std::shared_ptr<const AchievementConfig>> sortedAchivements;
};

}  // namespace velmora
