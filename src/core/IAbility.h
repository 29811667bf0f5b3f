#pragma once

// An ability in use: the bomb, beam or shield that a slot of the ship triggers. Before Activate, the caller
// sets the ability value, then the chance and the factor of critical hits.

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
    /// With all boosts. For this use of the ability only.
    virtual void SetCritStats(double chance, double factor) = 0;
    /// What screens show for an ability value: damage, a shield's capacity or its duration in seconds. Also
    /// called on templates, without an instance.
    virtual double GetFinalAbilityValue(double value) const = 0;
};

}  // namespace velmora
