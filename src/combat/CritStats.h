#pragma once

// The chance and the strength of critical hits of a gun or an ability. The base values come from the
// template; the player's boosts override them until the object returns to its pool.

#include "engine/Fields.h"
#include "engine/Platform.h"

namespace velmora {

struct CritStats {
    void Fields(engine::FieldList& f) { f(FIELDS(BaseCritChance, BaseCritFactor)); }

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
    /// Draws a random number to decide whether this hit is critical.
    Hit Roll(double damage) const {
        const double factor = Chance() >= engine::TheRandom().Float() ? Factor() + 1 : 1;
        return {damage * factor, factor > 1};
    }
};

}  // namespace velmora
