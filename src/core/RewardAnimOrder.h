#pragma once

// The cards of a reward sequence, in the order they play.

#include <cstdint>

namespace velmora {

/// Aliased as `PremiumRewardScreen::AnimOrder`.
enum class RewardAnimOrder : int32_t {
    Crystals,
    DarkMatter,
    TimeWarp,
    HyperDrive,
    BountyRush,
    ReapirKit,
    Creditsx2Item,
    MGDamagex2Item,
    Ability,
    ShipPart,
    AdvancedToken,
    EliteToken,
    Scrap,
    PermanentCreditsx2,
    PermanentDamagex2,
    PermanentChristmasXP,
    Credits,
    EventToken,
    EventEnergy,
    DailyEnergy,
    EP,
    EPCircle,
    Speedup,
    Done,
};

}  // namespace velmora
