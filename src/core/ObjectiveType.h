#pragma once

// What an objective asks the player to do.

#include <cstdint>

namespace velmora {

/// Aliased as `ObjectiveConfig::ObjectiveType`.
enum class ObjectiveType : int32_t {
    DefeatEnemies,
    DefeatBosses,
    CompleteSectors,
    UpgradeShiled,
    UseScreenBomb,
    UpgradeMissile,
    UpgradeMachinegun,
    UpgradeAbility,
    CollectCredits,
    UseBurst,
    UseGatling,
    UseLaserBeam,
    UseIonStorm,
    UseAbsorb,
    UseDeflect,
};

}  // namespace velmora
