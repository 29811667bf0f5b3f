#pragma once

// An ability at work: the bomb, beam or shield that a slot of the ship sets off. Whoever starts it gives it
// its strength first, then its critical hits.

#include "engine/Callback.h"
#include "engine/Component.h"

namespace velmora {

class IAbility : public engine::Component {
public:
    /// Calls back once, when it has ended.
    virtual void Activate(engine::Callback<> completed) = 0;
    virtual void SetAbilityValue(double value) = 0;
    // Before all boosts.
    virtual double GetDefaultCritChance() const = 0;
    virtual double GetDefaultCritFactor() const = 0;
    /// Boosted, for this use alone.
    virtual void SetCritStats(double chance, double factor) = 0;
    /// What screens show for that ability value: damage, a shield's capacity or its seconds. Also asked of
    /// templates.
    virtual double GetFinalAbilityValue(double value) const = 0;
};

}  // namespace velmora
