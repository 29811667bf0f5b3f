#pragma once

// The states of the application and of a level, and the layers on which screens lie. Stored conditions refer
// to these numbers, so they never change.

#include <cstdint>

namespace velmora {

/// Aliased as `Lifecycle::LifecycleState`.
enum class LifecycleState : int32_t {
    None,
    Boot,
    IdleReward,
    Level,
    DimensionJump,
    Suspended,
    Resume,
    Advertisment,
    Shop,
    SyncDown,
    NewGame,
    Hangar,
    TimeWarp,
    BossDimension,
};

/// Aliased as `LevelContext::ContextState`.
enum class LevelState : int32_t {
    Init,
    IdleLoot,
    PromoPopup,
    LevelEnemies,
    BossIntro,
    BossFight,
    BossLethalDamage,
    BossWon,
    BossLost,
    JumpSector,
    PlayerDied,
    Achievements,
    BossEscaped,
};

/// Aliased as `ScreenController::ScreenType`.
enum class ScreenType : int32_t { Tutorial, UI_FX, Menu, UI_FX_Overlay, Orvex_Layer };

}  // namespace velmora
