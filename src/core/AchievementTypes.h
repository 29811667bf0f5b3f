#pragma once

// The lifetime counts that achievements reward, and the ranks that each of them has.

#include <cstdint>

namespace velmora {

enum class AchievementType : int32_t {
    Enemies_Killed,
    Bosses_Killed,
    Collected_Credits,
    Upgrade_MG,
    Upgrade_Missile,
    Upgrade_Hull,
    Upgrade_Tech,
    Reach_Sector,
    Collected_Scrap,
    Collected_Fragments,
    Used_Bomb,
    Used_Laser_Beam,
    Used_Gatling,
    Used_Deflect,
    Used_Burst,
    Used_IonStorm,
    Used_Drones,
    Used_Techs,
    Dimension_Jumps,
    Spent_Dark_Matter,
    Chests_Opened,
    None,
};

enum class AchievementRank : int32_t {
    None,
    Bronce1,
    Bronce2,
    Bronce3,
    Silver1,
    Silver2,
    Silver3,
    Gold1,
    Gold2,
    Gold3,
    GoldUltimate,
};

}  // namespace velmora
