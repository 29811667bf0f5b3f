#pragma once

// The types of commands. Each stored command starts with its type's number, so the numbers must never change.

#include <cstdint>

namespace velmora::statemachine {

enum class StateCmdType : int32_t {
    Wait = 1,
    MoveOnSpline,
    Spawn,
    TweenTo,
    TutorialPopup,
    ChangeGameState,
    HighlightObject,
    PlayerAction,
    SetTutorial,
    HighlightUI,
    ActivateUI,
    BlockButtons,
    UnblockButtons,
    TriggerGroup,
    WaitForButton,
    WaitForCondition,
    TrackEvent,
    Label,
    Jump,
    AssignAbility,
    TriggerAnimator,
    LaunchProjectile,
    SpawnSubCommandGroup,
    WaitForSubCommandGroup,
    BossAction,
    WaitForBossCondition,  // has no class; stored commands of this type are skipped
    LaserBeam,
    ContextVariable,
    SelfDestruct,
    Signal,
    WaitForSignal,
    Wallet,
    Camera,
    Notification,
    WaitForNextFrame,
    GrayOut,
};

}  // namespace velmora::statemachine
