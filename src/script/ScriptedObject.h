#pragma once

// The interfaces through which a script controls the object that it has spawned. The classes in src/combat
// implement them, so that src/script doesn't depend on src/combat.

#include <string>

#include "engine/Callback.h"

namespace velmora::statemachine {

class StateMachineContext;

/// The object's health.
class IScriptedBody {
public:
    virtual ~IScriptedBody() = default;
    virtual void SetInvincible(bool invincible) = 0;
    /// From 1 down to 0.
    virtual float HealthPercentage() const = 0;
    virtual double ReceivedDamage() const = 0;
    virtual void SetDamage(double damage) = 0;
};

/// A ship that joins the fight: an enemy or a boss.
class IScriptedFighter {
public:
    virtual ~IScriptedFighter() = default;
    /// Sets the ship's health and damage by the sector. A boss's damage is the context's BossDps instead.
    virtual void JoinFight(const StateMachineContext& context) = 0;
    /// Fades out, calls back and returns to its pool. The player gets no credits for it.
    virtual void FadeOut(engine::Callback<> callback) = 0;
};

class IScriptedWeapon {
public:
    virtual ~IScriptedWeapon() = default;
    /// True when the weapon stays off until a script activates it by name.
    virtual bool IgnoresInitialActivation() const = 0;
    virtual void ActivateWeapon() = 0;
    virtual void DeactivateWeapon() = 0;
};

/// An object that can end before its script does: destroyed by a shot, or tapped by the player.
class IScriptEnding {
public:
    virtual ~IScriptEnding() = default;
    engine::Event<> EndedByItself;
};

/// A command that activates a weapon by name. A boss's damage is distributed among the weapons that its
/// script activates.
class IArmsWeapon {
public:
    virtual ~IArmsWeapon() = default;
    /// The weapon's name; empty when this command doesn't activate one.
    virtual std::string ArmedWeapon() const = 0;
};

}  // namespace velmora::statemachine
