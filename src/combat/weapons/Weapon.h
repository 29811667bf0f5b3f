#pragma once

// What every gun of the fight can do, whoever carries it. A script or the player's ship sets how strong it
// is, then switches it on, and from then on it fires by itself.

#include <string>

#include "combat/CritStats.h"
#include "combat/Destructible.h"
#include "core/pools/Prefetchable.h"
#include "script/ScriptedObject.h"

namespace velmora {

class Weapon : public engine::Component, public IPoolingAware, public statemachine::IScriptedWeapon {
public:
    void Fields(engine::FieldList& f) {
        f("IgnoreInitialActivate", IgnoreInitialActivate);
        f("Identifier", Identifier);
        crit.Fields(f);
    }

    bool IgnoreInitialActivate = false;  // stays silent when its enemy enters the fight
    std::string Identifier;              // by which a boss's script switches it on

    virtual void SetSpeedFactor(double /*factor*/) {}
    /// Of one shot; of a second for beams.
    virtual void SetDamage(double damage) = 0;
    /// Finds out by itself what one shot must do for so much damage a second.
    virtual void SetDPS(double dps) = 0;
    /// The one to fire at, as long as that makes sense.
    virtual void SetTarget(Destructible* /*target*/) {}
    virtual void SetBoost(bool /*boosted*/) {}

    virtual double GetDefaultCritChance() const { return crit.BaseCritChance; }
    virtual double GetDefaultCritFactor() const { return crit.BaseCritFactor; }
    virtual void SetCritStats(double chance, double factor) { crit.Override(chance, factor); }

    bool IgnoresInitialActivation() const override { return IgnoreInitialActivate; }

    void Reset() override {}
    void onObjectReleased(engine::Object&) override { crit.ClearOverride(); }

protected:
    /// An enemy's gun: it fires at the player and lives on the enemies' clock.
    bool TargetsPlayer() const { return Owner().Layer() == engine::Layers::Id("Enemy"); }

    CritStats crit;
};

}  // namespace velmora
