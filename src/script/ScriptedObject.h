#pragma once

// What a script needs of the things it moves, without knowing them. The classes of the fight implement these
// beside their own faces; a script finds them on the object that it has spawned.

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
    /// Takes the health and the damage that its sector gives it, or its share of a boss's damage.
    virtual void JoinFight(const StateMachineContext& context) = 0;
    /// Leaves the fight unpaid, calls back and goes back to its pool.
    virtual void FadeOut(engine::Callback<> callback) = 0;
};

class IScriptedWeapon {
public:
    virtual ~IScriptedWeapon() = default;
    /// A script switches it on by name, when the time has come.
    virtual bool IgnoresInitialActivation() const = 0;
    virtual void ActivateWeapon() = 0;
    virtual void DeactivateWeapon() = 0;
};

/// Something that can end before its script does: by its death, or by a tap.
class IScriptEnding {
public:
    virtual ~IScriptEnding() = default;
    engine::Event<> EndedByItself;
};

/// A command that switches a named weapon on. A boss's damage is shared out among the weapons that its script
/// switches on.
class IArmsWeapon {
public:
    virtual ~IArmsWeapon() = default;
    /// Empty when this one doesn't.
    virtual std::string ArmedWeapon() const = 0;
};

}  // namespace velmora::statemachine
