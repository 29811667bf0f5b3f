#pragma once

// What a player knows who has had all of the guide's lessons: the keys that those leave behind.

namespace velmora {

inline constexpr const char* kLessons[] = {"TAUGHT_MISSILES",    "TAUGHT_UPGRADE",   "TAUGHT_MISSILE_BLAST",
                                           "TAUGHT_BOSS",        "TAUGHT_REMATCH",   "TAUGHT_ABILITY",
                                           "ENABLED_CRYSTAL_UI", "TAUGHT_DIMENSION", "TAUGHT_ELITE_BOSSES"};

}  // namespace velmora
