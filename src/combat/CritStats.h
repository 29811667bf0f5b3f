#pragma once

// How often a gun or an ability hits critically, and how hard. The template gives the base values; whoever
// knows the player's boosts overrides them for as long as the object is in use.

#include "engine/Fields.h"
#include "engine/Platform.h"

namespace velmora {

struct CritStats {
    void Fields(engine::FieldList& f) {
        f("BaseCritChance", BaseCritChance);
        f("BaseCritFactor", BaseCritFactor);
    }

    static constexpr double kNotSet = -1;

    double BaseCritChance = 0;
    double BaseCritFactor = 0;
    double overridenCritChance = kNotSet;
    double overridenCritFactor = kNotSet;

    void Override(double chance, double factor) {
        overridenCritChance = chance;
        overridenCritFactor = factor;
    }
    void ClearOverride() { Override(kNotSet, kNotSet); }

    double Chance() const { return overridenCritChance >= 0 ? overridenCritChance : BaseCritChance; }
    double Factor() const { return overridenCritFactor >= 0 ? overridenCritFactor : BaseCritFactor; }

    struct Hit {
        double damage;
        bool isCrit;
    };
    /// One throw of the dice for one hit.
    Hit Roll(double damage) const {
        const double factor = Chance() >= engine::TheRandom().Float() ? Factor() + 1 : 1;
        return {damage * factor, factor > 1};
    }
};

}  // namespace velmora
