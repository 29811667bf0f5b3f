#pragma once

// Shows the player a new achievement rank. Implemented in src/screens, which the level must not include.

#include "core/AchievementTypes.h"
#include "engine/Callback.h"

namespace velmora {

class AchievementNotice {
public:
    virtual ~AchievementNotice() = default;
    static inline engine::Ref<AchievementNotice> Current;

    virtual void ShowNotify(AchievementType type, AchievementRank rank, engine::Callback<> callback) = 0;
    virtual void OnBossFightWon() = 0;
    virtual void OnChestOpened() = 0;
};

}  // namespace velmora
