#pragma once

// What the player has achieved, counted from everything they ever did, and which ranks that reached. Ranks
// are announced one by one, and each is rewarded when the player takes it.

#include "core/AchievementTypes.h"
#include "rules/Manager.h"

namespace velmora {

class AchievementManager : public Manager<AchievementManager> {
public:
    double GetValue(AchievementType type) const;
    /// The highest rank reached.
    AchievementRank GetRank(AchievementType type) const;
    /// The rank to be announced next; none when it isn't reached yet.
    AchievementRank HasUnlocked(AchievementType type) const;
    /// The first kind with a rank to be announced, or AchievementType::None.
    AchievementType HasUnlocked() const;
    /// False for the hull's achievement when the player has no hull to upgrade.
    static bool IsListed(AchievementType type);
    /// Whether a reward is waiting to be taken.
    bool HasUntakenAchievements() const;
};

}  // namespace velmora
