#pragma once

// The base of all guns, of the player and of enemies. A script or the player's ship sets its damage and
// activates it; from then on it fires by itself.

#include <string>

#include "combat/CritStats.h"
#include "combat/Destructible.h"
#include "core/pools/Prefetchable.h"
#include "script/ScriptedObject.h"

namespace velmora {

class Weapon : public engine::Component, public IPoolingAware, public statemachine::IScriptedWeapon {
public:
    void Fields(engine::FieldList& f) {
        f(FIELDS(IgnoreInitialActivate, Identifier));
        crit.Fields(f);
    }

    bool IgnoreInitialActivate = false;  // stays off when its enemy enters the fight
    std::string Identifier;              // the name by which a boss's script activates it

    virtual void SetSpeedFactor(double /*factor*/) {}
    /// The damage of one shot; for beams, the damage per second.
    virtual void SetDamage(double damage) = 0;
    /// Calculates the damage of one shot from the damage per second.
    virtual void SetDPS(double dps) = 0;
    /// The target to prefer, until it is destroyed or shots already flying will destroy it.
    virtual void SetTarget(Destructible* /*target*/) {}
    virtual void SetBoost(bool /*boosted*/) {}

    virtual double GetDefaultCritChance() const { return crit.BaseCritChance; }
    virtual double GetDefaultCritFactor() const { return crit.BaseCritFactor; }
    virtual void SetCritStats(double chance, double factor) { crit.Override(chance, factor); }

    bool IgnoresInitialActivation() const override { return IgnoreInitialActivate; }

    void Reset() override {}
    void onObjectReleased(engine::Object&) override { crit.ClearOverride(); }

protected:
    /// True for an enemy's gun, which fires at the player and runs on the enemies' time.
    bool TargetsPlayer() const { return Owner().Layer() == engine::Layers::Id("Enemy"); }

    CritStats crit;
};

}  // namespace velmora
